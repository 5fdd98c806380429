import { Map as FlatMap, type GeoJSONSource, LngLatBounds, Marker } from 'maplibre-gl';
import type { News } from '../links';
import { browserLang, wordsFor } from './words';

const REFRESH_MS = 15_000;

const element = (id: string) => document.getElementById(id)!;
const lang = browserLang();
document.documentElement.lang = lang;

async function refresh(): Promise<void> {
  const reply = await fetch('.', { method: 'POST', body: JSON.stringify({ token: location.hash.slice(1) }) }).catch(() => null);
  // At home, too, the network fails: what is known stays.
  if (!reply || reply.status >= 500) return;
  const news: News | null = reply.ok ? await reply.json() : null;
  tell(news);
  if (news && news.points.length > 0) draw(news.points);
}

function tell(news: News | null): void {
  const { headline, explanation, facts, advice } = wordsFor(news, lang);
  document.title = headline;
  element('headline').textContent = headline;
  element('explanation').textContent = explanation;
  const hasPosition = advice !== '';
  for (const id of ['facts', 'map', 'advice']) element(id).hidden = !hasPosition;
  for (const [name, [label, value]] of Object.entries(facts)) {
    element(`${name}-label`).textContent = label;
    element(name).textContent = value;
    element(name).parentElement!.hidden = value === '';
  }
  element('advice').textContent = advice;
}

let map: FlatMap | null = null;
let here: Marker | null = null;
/** Until the guardian looks elsewhere, the whole day stays in sight. */
let isMovedByHand = false;

function draw(points: News['points']): void {
  const track = points.map(({ lon, lat }): [number, number] => [lon, lat]);
  const last = track.at(-1)!;
  const line: GeoJSON.Feature = { type: 'Feature', properties: {}, geometry: { type: 'LineString', coordinates: track } };
  const bounds = track.reduce((box, at) => box.extend(at), new LngLatBounds(last, last));
  const view = { padding: 50, maxZoom: 15 };
  if (!map) {
    map = newMap(line, bounds, view);
    here = new Marker({ element: Object.assign(document.createElement('div'), { id: 'here' }) }).setLngLat(last).addTo(map);
    Object.assign(here.getElement().style, { position: 'absolute', top: 0, left: 0 });
    return;
  }
  map.getSource<GeoJSONSource>('track')?.setData(line);
  here?.setLngLat(last);
  if (!isMovedByHand) map.fitBounds(bounds, view);
}

function newMap(line: GeoJSON.Feature, bounds: LngLatBounds, fitBoundsOptions: object): FlatMap {
  const made = new FlatMap({
    container: 'map',
    bounds,
    fitBoundsOptions,
    attributionControl: false,
    dragRotate: false,
    style: {
      version: 8,
      sources: {
        paper: {
          type: 'raster',
          tiles: [`${location.origin}/~/cyberjapandata.gsi.go.jp/xyz/pale/{z}/{x}/{y}.png`],
          tileSize: 256,
          maxzoom: 18,
        },
        track: { type: 'geojson', data: line },
      },
      layers: [
        { id: 'paper', type: 'raster', source: 'paper' },
        { id: 'edge', type: 'line', source: 'track', layout: ROUNDED, paint: { 'line-color': '#fff', 'line-width': 8 } },
        { id: 'track', type: 'line', source: 'track', layout: ROUNDED, paint: { 'line-color': '#d23c2c', 'line-width': 4 } },
      ],
    },
  });
  made.touchZoomRotate.disableRotation();
  Object.assign(made.getCanvas().style, { position: 'absolute', inset: 0 });
  made.getCanvasContainer().style.touchAction = 'none';
  made.on('movestart', ({ originalEvent }) => {
    isMovedByHand ||= originalEvent !== undefined;
  });
  for (const [id, by] of [
    ['in', 1],
    ['out', -1],
  ] as const) {
    element(id).addEventListener('click', () => {
      isMovedByHand = true;
      made.easeTo({ zoom: made.getZoom() + by });
    });
  }
  return made;
}

const ROUNDED = { 'line-cap': 'round', 'line-join': 'round' } as const;

refresh();
setInterval(refresh, REFRESH_MS);
