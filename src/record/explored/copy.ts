import { T4 } from '@/core/text/text';

export const EXPLORED_COPY = {
  title: T4('探索マップ', 'Explored map', '探索地圖', '探索地图'),
  own: T4('あなただけの軌跡 · 非共有', 'Yours only · never shared', '只屬於你 · 絕不分享', '只属于你 · 绝不分享'),
  on: T4('記録中', 'Recording', '記錄中', '记录中'),
  turnOn: T4('記録をオンにする', 'Turn on', '開啟記錄', '开启记录'),
  notNow: T4('今はしない', 'Not now', '暫時不要', '暂时不要'),
  lead: T4(
    '行った場所を約500m四方のマスで地図に塗ります。自分だけに表示。',
    'Marks the ~500 m squares you have been to. Visible only to you.',
    '把你去過的地方，以約 500 公尺見方的格子標在地圖上。只有你看得到。',
    '把你去过的地方，以约 500 米见方的格子标在地图上。只有你看得到。',
  ),
};

/** What somebody should know before they turn the recorder on. */
export const EXPLORED_POINTS = [
  T4(
    'プライベート — あなただけに表示。共有は一切なし。',
    'Private — visible only to you. Never shared.',
    '私人 — 只有你看得到，絕不分享。',
    '私密 — 只有你看得到，绝不分享。',
  ),
  T4(
    '軌跡は保存しません。通った約500m四方のマスだけを、この端末に保存します。',
    'No track is saved — only the ~500 m squares you passed through, on this phone.',
    '不儲存軌跡，只把你經過的約 500 公尺見方的格子存在這支手機上。',
    '不保存轨迹，只把你经过的约 500 米见方的格子存在这部手机上。',
  ),
  T4(
    '電池の消費は少なめ(実測値は未確認)',
    'Low battery use (not yet measured on devices)',
    '耗電量低（尚未在裝置上實測）',
    '耗电量低（尚未在设备上实测）',
  ),
  T4(
    'Android は控えめな常駐通知が出ます(OSの仕様)。いつでもオフにできます。',
    'Android shows a quiet ongoing notification (an OS rule). Turn it off anytime.',
    'Android 會顯示一則安靜的常駐通知（系統規定）。隨時可以關閉。',
    'Android 会显示一条安静的常驻通知（系统规定）。随时可以关闭。',
  ),
];
