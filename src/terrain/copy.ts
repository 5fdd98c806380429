import { T4 } from '@/core/text/text';
import type { PackComponentId } from './packs/packFiles';

type Text = ReturnType<typeof T4>;

/** Each component of an offline pack: its label, and what is lost without it. */
export const COMPONENT_TEXT: Record<PackComponentId, { label: Text; need: Text }> = {
  terrain: {
    label: T4('地形 3D', '3D terrain', '3D 地形', '3D 地形'),
    need: T4('地図そのものが開けません。', 'The map itself cannot open.', '地圖本身無法開啟。', '地图本身无法打开。'),
  },
  routes: {
    label: T4('ルート', 'Routes', '路線', '路线'),
    need: T4(
      'この山のルート線と区間データがありません。',
      "This peak's route lines and per-section data are missing.",
      '缺少這座山的路線與分段資料。',
      '缺少这座山的路线与分段数据。',
    ),
  },
  reach: {
    label: T4('登り返し', 'Return climb', '回程爬升', '回程爬升'),
    need: T4(
      '登山口までの登り返しを表示できません。自分の出発地点を設定すれば、端末で計算します。',
      'Re-ascent back to the trailheads is unavailable — setting your own start point solves it on the phone instead.',
      '無法顯示回到登山口的爬升。設定自己的出發點後，可改由手機計算。',
      '无法显示回到登山口的爬升。设置自己的出发点后，可改由手机计算。',
    ),
  },
  drape: {
    label: T4('地形テクスチャ', 'Terrain imagery', '地形影像', '地形影像'),
    need: T4(
      '地形は表示できますが、画像がなく、単色になります。',
      'The terrain still renders, but bare — without its imagery.',
      '地形仍可顯示，但沒有影像，只有單一顏色。',
      '地形仍可显示，但没有影像，只有单一颜色。',
    ),
  },
  ates: {
    label: T4('地形クラス', 'Terrain class', '地形分級', '地形分级'),
    need: T4('地形クラスを表示できません。', "Terrain class can't be shown.", '無法顯示地形分級。', '无法显示地形分级。'),
  },
  facilities: {
    label: T4('ゲレンデ・リフト (OSM)', 'Pistes & lifts (OSM)', '雪道與纜車 (OSM)', '雪道与缆车 (OSM)'),
    need: T4(
      '地図にコース名・リフト・駐車場・山小屋が出ません。',
      'Piste names, lifts, parking and huts are missing from the map.',
      '地圖上不會有雪道名稱、纜車、停車場與山屋。',
      '地图上不会有雪道名称、缆车、停车场与山屋。',
    ),
  },
};

export const LEDGER_TEXT = {
  plan: T4('保存した計画', 'Saved plan', '已儲存的計畫', '已保存的计划'),
  forecast: T4('予報', 'Forecast', '天氣預報', '天气预报'),
  bulletin: T4('雪崩情報', 'Avalanche bulletin', '雪崩公報', '雪崩公报'),
  absent: T4(
    'この山にはまだこのデータがありません。ダウンロードするものはありません。',
    'This peak has no such data yet — there is nothing to download.',
    '這座山還沒有這項資料，沒有可下載的內容。',
    '这座山还没有这项数据，没有可下载的内容。',
  ),
  failed: T4(
    '取得できませんでした。電波のある所で「更新」を押してください。',
    'Could not be fetched — tap Update where you have signal.',
    '未能取得，請在有訊號的地方按「更新」。',
    '未能获取，请在有信号的地方点“更新”。',
  ),
  damaged: T4(
    '端末に保存したデータが壊れています。電波のある所で「更新」を押してください。',
    'The copy on your phone is damaged — tap Update where you have signal.',
    '手機上的副本已損壞，請在有訊號的地方按「更新」。',
    '手机上的副本已损坏，请在有信号的地方点“更新”。',
  ),
  noPlan: T4(
    'この山の保存した計画はまだありません。「計画」タブで保存すると、圏外でも開けます。',
    'No saved plan for this peak yet. Save one in the Plans tab to open it with no signal.',
    '這座山還沒有已儲存的計畫。在「計畫」分頁儲存後，沒有訊號也能開啟。',
    '这座山还没有已保存的计划。在“计划”标签页保存后，没有信号也能打开。',
  ),
  planSaved: T4('保存：', 'saved', '儲存時間：', '保存时间：'),
  notOffline: T4('圏外では更新できません。', 'Cannot be updated offline.', '沒有訊號時無法更新。', '没有信号时无法更新。'),
  noForecast: T4(
    '端末に保存した予報はありません。',
    'There is no forecast snapshot on the phone.',
    '手機上沒有儲存的預報。',
    '手机上没有保存的预报。',
  ),
  forecastFetched: T4(
    '保存した計画にある予報の取得：',
    'The forecast inside your saved plan was fetched',
    '已儲存計畫中的預報取得時間：',
    '已保存计划中的预报获取时间：',
  ),
  bulletinOnline: T4(
    '必ず通信が必要です。出発前に自分で確認してください。',
    'Always needs a connection — check it yourself before you go.',
    '一定需要連線，出發前請自行確認。',
    '一定需要联网，出发前请自行确认。',
  ),
};

export const UPDATE_TEXT = {
  unknown: T4(
    '保存したデータが最新かどうか分かりません（古い版のアプリで保存したか、この山のデータに版の情報がありません）。「更新」を一度押せば確かめられます。',
    'We cannot tell whether this copy is the current one (saved by an older app version, or the peak publishes no stamp). One tap on Update settles it.',
    '無法判斷這份副本是否為最新（由舊版 App 儲存，或這座山沒有發布版本標記）。按一次「更新」即可確定。',
    '无法判断这份副本是否为最新（由旧版应用保存，或这座山没有发布版本标记）。点一次“更新”即可确定。',
  ),
  intro: T4(
    'この山のデータが新しくなりました。端末に保存したデータは古い版です。',
    "This peak's data has been updated. The copy on your phone is older.",
    '這座山的資料已更新，手機上的副本是舊版。',
    '这座山的数据已更新，手机上的副本是旧版。',
  ),
  prefix: T4('変更：', 'Changed:', '變更：', '变更：'),
  advice: T4(
    '電波のある所で「更新」を押してください。更新に失敗しても、いま使えるデータはそのまま残ります。',
    'Tap Update where you have signal. If the update fails, the copy you can already use is left alone.',
    '請在有訊號的地方按「更新」。更新失敗時，現在可用的副本會保持原樣。',
    '请在有信号的地方点“更新”。更新失败时，现在可用的副本会保持原样。',
  ),
};
