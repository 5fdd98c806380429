import type { Quality, QualityChoice } from '@/core/stores';

const ULTRA_FROM_BYTES = 5.5 * 1024 ** 3;
const ULTRA_FROM_YEAR = 2019;

/** "auto" goes by the phone's memory, or by its age where the memory's size cannot be read. */
export function resolveQuality(
  choice: QualityChoice,
  { totalMemoryBytes, yearClass }: { totalMemoryBytes: number | null; yearClass: number | null },
): Quality {
  if (choice !== 'auto') return choice;
  const strong = totalMemoryBytes ? totalMemoryBytes >= ULTRA_FROM_BYTES : !yearClass || yearClass >= ULTRA_FROM_YEAR;
  return strong ? 'ultra' : 'thrifty';
}
