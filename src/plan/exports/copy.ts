import { T4 } from '@/core/text/text';

/** What a planned line says of itself in other apps. */
export const PLAN_LINE_COPY = {
  planned: T4('計画', 'PLANNED', '計畫', '计划'),
  description: T4(
    'Kelvaron で計画したライン — 滑った跡でも、記録した軌跡でもありません（{}点）。 座標と標高は数値標高モデル（DEM）からの計算値で、現地の実測ではありません。 この書き出しは誰にも通知せず、届け出の代わりにもなりません。 計画の補助であり、推奨でも、状況が大丈夫だという判断でもありません。',
    'A line PLANNED in Kelvaron — not a track that was skied or recorded ({} points). Coordinates and elevations are computed from a digital elevation model, not surveyed on the ground. Exporting this notifies nobody and files nothing on your behalf. A planning aid — not a recommendation, and not a judgement that conditions are okay.',
    '這是在 Kelvaron 規劃的路線，不是滑過或記錄下來的軌跡（{} 個點）。 座標與海拔由數值高程模型（DEM）計算，並非現地實測。 匯出不會通知任何人，也不會替你提交任何文件。 這是規劃參考，不是推薦，也不代表判斷狀況沒有問題。',
    '这是在 Kelvaron 规划的路线，不是滑过或记录下来的轨迹（{} 个点）。 坐标与海拔由数值高程模型（DEM）计算，并非现场实测。 导出不会通知任何人，也不会替你提交任何文件。 这是规划参考，不是推荐，也不代表判断状况没有问题。',
  ),
  start: T4('出発点', 'Start point', '出發點', '出发点'),
  parking: T4('駐車場', 'Parking', '停車場', '停车场'),
};
