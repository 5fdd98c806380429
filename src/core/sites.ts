/**
 * Every outside site that the app opens in the browser, without a closing slash. Pages move more often than sites do: where
 * no lasting path is known, a link leads to the owner's front page.
 */
export const SITES = {
  asahidakeRopeway: 'https://asahidake.hokkaido.jp',
  /** The filing service for climbing plans. */
  compass: 'https://www.mt-compass.com',
  ferry: 'https://heartlandferry.jp',
  forestryAgency: 'https://www.rinya.maff.go.jp',
  googleMaps: 'https://www.google.com/maps',
  hanazono: 'https://hanazononiseko.com',
  higashikawaTown: 'https://higashikawa-town.jp',
  hokkaidoPolice: 'https://www.police.pref.hokkaido.lg.jp',
  hokkaidoRoads: 'https://northern-road.jp',
  /** Japan Avalanche Network. */
  jan: 'https://www.nadare.jp',
  /** Japan Meteorological Agency. */
  jma: 'https://www.jma.go.jp',
  jmaData: 'https://www.data.jma.go.jp',
  kamifuranoTown: 'https://www.town.kamifurano.hokkaido.jp',
  kamuiSkiLinks: 'https://www.kamui-skilinks.com',
  kimobetsuTown: 'https://www.town.kimobetsu.hokkaido.jp',
  kiroro: 'https://www.kiroro.co.jp',
  /** Also runs the ski area on Moiwayama. */
  kurodakeRopeway: 'https://www.rinyu.co.jp',
  kutchanTown: 'https://www.town.kutchan.hokkaido.jp',
  kyogokuTown: 'https://www.town-kyogoku.jp',
  makkariVillage: 'https://www.vill.makkari.lg.jp',
  /** Ministry of Land, Infrastructure, Transport and Tourism. */
  mlitRoads: 'https://www.road-info-prvs.mlit.go.jp',
  nisekoAvalanche: 'https://niseko.nadare.info',
  nisekoTown: 'https://www.town.niseko.lg.jp',
  nisekoUnited: 'https://www.niseko.ne.jp',
  nisekoVillage: 'https://www.niseko-village.com',
  openMeteo: 'https://open-meteo.com',
  princeHotels: 'https://www.princehotels.com',
  rishiriTown: 'https://www.town.rishiri.hokkaido.jp',
  rishirifujiTown: 'https://www.town.rishirifuji.hokkaido.jp',
  rusutsu: 'https://rusutsu.com',
  sahoro: 'https://sahoro.co.jp',
  sapporoKokusai: 'https://www.sapporo-kokusai.jp',
  sapporoTeine: 'https://sapporo-teine.com',
  shiribeshiOffice: 'https://www.shiribeshi.pref.hokkaido.lg.jp',
  /** Kamifurano-Tokachidake Tourism Association. */
  tokachidakeTourism: 'https://www.kamifurano.jp',
  tomamu: 'https://www.snowtomamu.jp',
  yamap: 'https://yamap.com',
} as const;

/** The forecast page of one municipality. */
export const jmaForecastUrl = (areaCode: string): string => `${SITES.jma}/bosai/forecast/#area_type=class20s&area_code=${areaCode}`;

/** The page on the current activity of one volcano. */
export const jmaVolcanoUrl = (volcanoCode: string): string =>
  `${SITES.jmaData}/vois/data/report/activity_info/${encodeURIComponent(volcanoCode)}.html`;

/** The avalanche bulletins, narrowed by a query. */
export const janBulletinUrl = (query: string): string => `${SITES.jan}/avalanche_informations?${query}`;

/** The way by car to a place. */
export const directionsUrl = (lat: number, lon: number): string => `${SITES.googleMaps}/dir/?api=1&destination=${lat},${lon}`;
