import { T4 } from '@/core/text/text';

export const SETTINGS_COPY = {
  qualityTitle: T4('描画品質', 'Quality', '畫質', '画质'),
  qualityNote: T4(
    '電池を優先し、重い効果は端末に合わせて調整します。',
    'Battery first — heavy effects scale to your device.',
    '省電優先，耗電的特效會依裝置調整。',
    '省电优先，耗电的特效会根据设备调整。',
  ),
  qualityAuto: T4('自動', 'Auto', '自動', '自动'),
  qualityAutoNote: T4(
    '端末に合わせて自動（高性能なら全効果、低性能なら省電力）',
    'Auto by device (high-end = full, low-end = power-saving)',
    '依裝置自動選擇（高階為完整特效，低階為省電）',
    '根据设备自动选择（高端为完整特效，低端为省电）',
  ),
  qualityUltra: T4('最高（すべての効果）', 'Ultra (all effects)', '最高（全部特效）', '最高（全部特效）'),
  qualityUltraNote: T4('すべての効果 · 電池を多く使います', 'All effects · more battery', '全部特效 · 較耗電', '全部特效 · 较耗电'),
  qualityThrifty: T4('省電力', 'Power saving', '省電', '省电'),
  qualityThriftyNote: T4(
    '重い効果をオフ · 電池が長持ちします',
    'Heavy effects off · less battery',
    '關閉耗電特效 · 較省電',
    '关闭耗电特效 · 较省电',
  ),
};
