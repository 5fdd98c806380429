import { clamp, roundHalfUp } from '@/core/numbers';

/** The forecast counts seven centimetres of snow for ten millimetres of water, whatever the snow. */
export const MODEL_CM_PER_MM = 0.7;

/**
 * Depth of new snow for its water by the Kuchera method, divided by ten: 1.2 is twelve centimetres of snow for one of
 * water. Cold snow is lighter; damp air takes a little off.
 */
export function kucheraSLR(tempC: number, humidityPct: number | null): number {
  const belowC = -2 - tempC;
  const ratio = 12 + (belowC >= 0 ? belowC : 2 * belowC);
  return (clamp(ratio, 3, 25) / 10) * ((humidityPct ?? 0) > 85 ? 0.95 : 1);
}

/** How dry and light the snow is, 0 to 100, from the ratio above. */
export const fuwaSaraOf = (ratio: number): number => roundHalfUp(clamp(25 * ratio, 0, 100));
