import { T4 } from '@/core/text/text';

export const ROUTES = {
  intro: T4(
    '記録されたルートを比較できます。ルートの掲載は推奨や通行可能の保証ではありません。',
    'Compare documented routes. A listed route is not a recommendation or a guarantee of access.',
    '比較已記錄的路線。收錄不代表推薦，也不保證可以通行。',
    '比较已记录的路线。收录不代表推荐，也不保证可以通行。',
  ),
  compare: T4('ルートを比較', 'Compare routes', '比較路線', '比较路线'),
  unlisted: T4('保存したルートが見つかりません', 'Saved route is no longer listed', '收藏的路線已不在清單中', '收藏的路线已不在列表中'),
  invalid: T4(
    'ルートの地形メタデータが検証に通らなかったため、数値を表示していません。',
    'Route terrain metadata failed validation, so no route figures are shown.',
    '路線地形中繼資料未通過驗證，因此不顯示路線數值。',
    '路线地形元数据未通过验证，因此不显示路线数值。',
  ),
  unavailable: T4(
    'ルートデータを取得できませんでした。ルートがないという意味ではありません。',
    "Couldn't load route data. It does not mean this peak has no routes.",
    '無法載入路線資料。這不代表這座山沒有路線。',
    '无法载入路线资料。这不代表这座山没有路线。',
  ),
  byGuides: T4('ガイド本人の記事', 'Written by guides', '嚮導本人的文章', '向导本人的文章'),
};

/** What one route's card says. */
export const ROUTE = {
  route: T4('ルート', 'Route', '路線', '路线'),
  figure: T4('ルート形状と剖面図', 'Route shape and elevation profile', '路線形狀與剖面圖', '路线形状与剖面图'),
  ascent: T4('のぼり', 'Ascent', '爬升', '爬升'),
  descent: T4('くだり', 'Descent', '下降', '下降'),
  distance: T4('距離', 'Dist', '距離', '距离'),
  steepest: T4('最大斜度', 'Max', '最大斜度', '最大斜度'),
  median: T4('中央値', 'Median', '中位', '中位'),
  aspect: T4('方位', 'Aspect', '方位', '方位'),
  details: T4('出典：ルート詳細', 'Source: route details', '出處：路線詳情', '出处：路线详情'),
  plan: T4('このルートで計画', 'Plan this route', '以此路線計劃', '以此路线计划'),
  map: T4('地図を見る', 'View map', '查看地圖', '查看地图'),
  askGuide: T4('このルートを人間のガイドに相談', 'Ask a human guide about this route', '向真人嚮導諮詢這條路線', '向真人向导咨询这条路线'),
  chat: T4('アプリの中でガイドに相談', 'Message a guide in the app', '在 app 內向嚮導諮詢', '在 app 内向向导咨询'),
  chatNote: T4(
    '自分の言語のまま書けます · すぐには返りません',
    'Write in your own language · replies are not immediate',
    '可以用自己的語言書寫 · 不會馬上回覆',
    '可以用自己的语言书写 · 不会马上回复',
  ),
};
