import type { QrMatrix } from '@/platform/qrCode';

/** The white space that a reader needs on every side, in modules. */
const MARGIN = 4;

/** Without a size of its own: the view that shows it scales it. */
export function buddyQrSvg({ size, data }: QrMatrix): string {
  if (!Number.isInteger(size) || size < 21 || size > 177 || data.length !== size * size) throw new Error('Invalid QR matrix');
  const side = size + 2 * MARGIN;
  let dark = '';
  data.forEach((isDark, i) => {
    if (isDark) dark += `M${(i % size) + MARGIN},${Math.floor(i / size) + MARGIN}h1v1h-1z`;
  });
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${side} ${side}"><path fill="#fff" d="M0 0h${side}v${side}H0z"/><path fill="#17232f" d="${dark}"/></svg>`;
}
