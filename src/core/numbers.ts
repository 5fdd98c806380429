/** Rounds to the nearest value at the given number of decimals; halves go up, also below zero. */
export function roundHalfUp(value: number, decimals = 0): number {
  const scale = 10 ** decimals;
  return Math.floor(value * scale + 0.5) / scale;
}

/** The one reader for figures from outside: a finite number, or null for everything else (text, null, NaN). */
export function finite(value: unknown): number | null {
  return typeof value === 'number' && Number.isFinite(value) ? value : null;
}
