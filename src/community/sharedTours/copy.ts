import { T4 } from '@/core/text/text';

export const SHARED_TOUR_COPY = {
  thinned: T4(
    '公開版は実測点を間引いた軌跡です。元の記録は変更しません。',
    'The public copy uses fewer recorded points. Your original is unchanged.',
    '公開版使用較少的記錄點。你的原始記錄不會變更。',
    '公开版使用较少的记录点。你的原始记录不会更改。',
  ),
  tooManyPieces: T4(
    '区切りが多すぎるため公開用データを作れません。GPX共有をご利用ください。',
    'This recording has too many disconnected sections for publication. Use GPX sharing.',
    '這筆記錄中斷的段落太多，無法公開。請改用 GPX 分享。',
    '这条记录中断的段落太多，无法公开。请改用 GPX 分享。',
  ),
};
