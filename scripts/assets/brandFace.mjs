import { copyFile, mkdir, readFile, writeFile } from 'node:fs/promises';
import { Blob, Face, Font } from 'harfbuzzjs';
import subsetFont from 'subset-font';

const SOURCE = new URL('../../node_modules/@fontsource/shippori-mincho/', import.meta.url);
const FONTS = new URL('../../assets/fonts/', import.meta.url);

/** All that is ever set in this face: the seal's character and the wordmark in both its spellings. */
const GLYPHS = '霜嶺 KELVARONkelvaron';

/** Writes the brand face, reduced to its glyphs, with its licence beside it. */
export async function writeBrandFace() {
  const whole = await readFile(new URL('files/shippori-mincho-japanese-700-normal.woff2', SOURCE));
  const reduced = await subsetFont(whole, GLYPHS, { targetFormat: 'truetype' });
  await mkdir(FONTS, { recursive: true });
  await writeFile(new URL('ShipporiMincho-Brand.ttf', FONTS), reduced);
  await copyFile(new URL('LICENSE', SOURCE), new URL('ShipporiMincho-LICENSE.txt', FONTS));
  return new Font(new Face(new Blob(reduced)));
}

// Letters are drawn as outlines taken from the face, so that the pictures come out alike whatever
// fonts the machine has.

/** One character about the origin, its longer side as long as `side`. */
export function character(font, text, side) {
  const glyph = font.nominalGlyph(text.codePointAt(0));
  const { xBearing, yBearing, width, height } = font.glyphExtents(glyph);
  const scale = side / Math.max(width, -height);
  const shift = `translate(${-xBearing - width / 2} ${-yBearing - height / 2})`;
  return `<path transform="scale(${scale} ${-scale}) ${shift}" d="${font.glyphToPath(glyph)}"/>`;
}

/** A spaced line of capitals, centred on the origin with its feet on it. */
export function capitals(font, text, { emSize, spacingEm }) {
  let x = 0;
  const letters = Array.from(text, (letter) => {
    const glyph = font.nominalGlyph(letter.codePointAt(0));
    const path = `<path transform="translate(${x} 0)" d="${font.glyphToPath(glyph)}"/>`;
    x += font.glyphHAdvance(glyph) + spacingEm * 1000;
    return path;
  });
  const scale = emSize / 1000;
  return `<g transform="scale(${scale} ${-scale}) translate(${(spacingEm * 1000 - x) / 2} 0)">${letters.join('')}</g>`;
}
