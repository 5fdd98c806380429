/** A colour written as # and six digits, in linear light: what may be mixed. Three channels from 0 to 1. */
export function linearLight(hex: string): [number, number, number] {
  const channel = (from: number): number => {
    const c = Number.parseInt(hex.slice(from, from + 2), 16) / 255;
    return c <= 0.04045 ? c / 12.92 : ((c + 0.055) / 1.055) ** 2.4;
  };
  return [channel(1), channel(3), channel(5)];
}
