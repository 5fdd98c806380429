import { T4 } from '@/core/text/text';

export const PLAN_EXPORT_COPY = {
  lead: T4('この計画を端末の外へ。', 'Take this plan off this phone.', '把這份計畫帶出這支手機。', '把这份计划带出这部手机。'),
  failed: T4('書き出せませんでした', 'Could not export', '無法匯出', '无法导出'),

  linksAsOf: T4('リンクの最終確認日：{}。', 'Links last confirmed on {}.', '連結最後確認日期：{}。', '链接最后确认日期：{}。'),
  stations: T4(
    'この山を管轄する警察署({} 時点で確認)',
    'The station covering this mountain (confirmed {})',
    '管轄這座山的警察署（{} 確認）',
    '管辖这座山的警察署（{} 确认）',
  ),
  oneStation: T4(
    'これは警察署の代表番号です。',
    "That is the station's general line. For urgent police assistance, call 110.",
    '這是警察署的總機。',
    '这是警察署的总机。',
  ),
  severalStations: T4(
    'この山は市町村界をまたぐため、管轄が複数にわかれます。いずれの署に提出しても構いません。上記は各署の代表番号です。',
    'This mountain straddles municipal boundaries, so more than one station covers it — any of them may be filed with. Those are general lines; for urgent police assistance, call 110.',
    '這座山跨越市町村界，由不只一個警察署管轄，提交給哪一個都可以。以上是各警察署的總機。',
    '这座山跨越市町村界，由不止一个警察署管辖，提交给哪一个都可以。以上是各警察署的总机。',
  ),

  line: T4('計画したライン（GPX / KML）', 'The planned line (GPX / KML)', '規劃的路線（GPX / KML）', '规划的路线（GPX / KML）'),
  lineWhat: T4(
    '滑る予定のラインを、ほかのアプリや GPS 端末が読める形式で書き出します。駐車場と出発地点も入ります。',
    'The line you intend to ski, in the formats other apps and GPS units read. Car parks and your start point ride along.',
    '把你打算滑的路線，匯出成其他 App 與 GPS 裝置能讀取的格式，並附上停車場與你的出發點。',
    '把你打算滑的路线，导出成其他应用和 GPS 设备能读取的格式，并附上停车场和你的出发点。',
  ),
  linePlanned: T4(
    '記録した軌跡ではなく、計画したラインとして書き出します。まだ何も起きていないので、時刻は入りません。',
    'It exports as a PLANNED line, never as a recorded track, and carries no timestamps — none of it has happened yet.',
    '匯出的是規劃的路線，不是記錄下來的軌跡；因為一切都還沒發生，所以不含時間。',
    '导出的是规划的路线，不是记录下来的轨迹；因为一切都还没发生，所以不含时间。',
  ),
  lineNotLoaded: T4(
    'この山のルートデータを読み込めませんでした（圏外、または未ダウンロード）。この山にルートがないという意味ではありません。',
    "We could not load this peak's route data (no signal, or not downloaded). That does not mean this peak has no routes.",
    '無法載入這座山的路線資料（沒有訊號或尚未下載）。這不代表這座山沒有路線。',
    '无法加载这座山的路线数据（没有信号或尚未下载）。这不代表这座山没有路线。',
  ),
  noLine: T4(
    'この山のルートを選んでいないため、書き出すラインがありません。',
    'No route is selected for this peak, so there is no line to export.',
    '沒有選擇這座山的路線，因此沒有可匯出的路線。',
    '没有选择这座山的路线，因此没有可导出的路线。',
  ),
};
