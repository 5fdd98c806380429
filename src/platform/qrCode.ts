import qrcode from 'qrcode-generator';

/** `data` holds a flag for each module, row by row; true is dark. */
export type QrMatrix = { size: number; data: readonly boolean[] };

/** A text as a QR code that can still be read with a seventh of it hidden. */
export function qrMatrix(text: string): QrMatrix {
  const code = qrcode(0, 'M');
  code.addData(text);
  code.make();
  const size = code.getModuleCount();
  return { size, data: Array.from({ length: size * size }, (_, i) => code.isDark(Math.floor(i / size), i % size)) };
}
