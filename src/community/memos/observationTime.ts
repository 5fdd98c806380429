import { instantMs, stampInJapan } from '@/core/calendar';

// When something was seen, as it is typed: Japan time to the minute, as in "2025-01-31 07:05".

export const formatObservationTime = stampInJapan;

/** NaN for a text that names no minute. A text that still shows the previous time keeps its seconds. */
export function parseObservationTime(text: string, previousMs?: number): number {
  if (previousMs !== undefined && text === formatObservationTime(previousMs)) return previousMs;
  const isWhole = /^\d{4}-\d\d-\d\d \d\d:\d\d$/.test(text);
  return (isWhole ? instantMs(`${text.replace(' ', 'T')}:00+09:00`) : null) ?? Number.NaN;
}
