import { instantMs, JST_OFFSET_H, stampAtOffset } from '@/core/calendar';

/** When a forecast was fetched, on the mountain's clock: "07/02/2026, 06:05 JST". Empty for a text that is no time. */
export function weatherTimestamp(fetchedAt: string): string {
  const ms = instantMs(fetchedAt);
  if (ms === null) return '';
  const [date = '', time] = stampAtOffset(ms, JST_OFFSET_H).split(' ');
  return `${date.split('-').reverse().join('/')}, ${time} JST`;
}
