/** Heights of a mountain with gullies, from 0 to 65535. */
export function mountain(side: number): Uint16Array<ArrayBuffer> {
  return Uint16Array.from({ length: side * side }, (_, cell) => {
    const x = (cell % side) / side - 0.5;
    const y = Math.floor(cell / side) / side - 0.5;
    const gully = 0.02 * Math.sin(40 * Math.atan2(y, x)) * Math.min(1, 4 * Math.hypot(x, y));
    return 65535 * Math.max(0, Math.exp(-7 * Math.hypot(x, y)) * 0.9 + gully + 0.03);
  });
}
