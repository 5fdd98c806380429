// Draws the brand's pictures and reduces its typeface into assets/: node scripts/assets/brand.mjs

import { fileURLToPath } from 'node:url';
import sharp from 'sharp';
import { capitals, character, writeBrandFace } from './brandFace.mjs';

const font = await writeBrandFace();

// Everything is drawn on a board of 1000 × 1000. The mountain is a lone volcano; the line between its
// lit and its shaded side is the track of a skier coming down.
const LIT_SIDE = 'M50 800C226 742 322 566 424 300L452 262L478 276C452 372 572 410 548 492C522 584 336 598 362 692C378 750 486 762 512 800Z';
const SHADED_SIDE =
  'M512 800C486 762 378 750 362 692C336 598 522 584 548 492C572 410 452 372 478 276L508 258L540 300C634 566 752 742 950 800Z';

const fade = (id, top, middle, foot) => `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" y1="260" x2="0" y2="800">
  <stop offset="0" stop-color="${top}"/><stop offset=".6" stop-color="${middle}"/><stop offset="1" stop-color="${foot}" stop-opacity="0"/>
</linearGradient>`;

const DEFINITIONS = `<defs>
  ${fade('snow', '#ffffff', '#dce9f6', '#5b9bd1')}
  ${fade('shade', '#74aede', '#2f6db0', '#2f6db0')}
  <linearGradient id="night" x1="0" y1="0" x2="0" y2="1"><stop offset="0" stop-color="#0b1118"/><stop offset="1" stop-color="#1d3650"/></linearGradient>
</defs>`;

const SEAL = { x: 752, y: 292, side: 226 };
const sealGround = (fill) =>
  `<rect x="${-SEAL.side / 2}" y="${-SEAL.side / 2}" width="${SEAL.side}" height="${SEAL.side}" rx="${SEAL.side / 5}" fill="${fill}"/>`;
const sealCharacter = (fill) => `<g fill="${fill}">${character(font, '霜', SEAL.side * 0.72)}</g>`;
const atSeal = (content) => `<g transform="translate(${SEAL.x} ${SEAL.y})">${content}</g>`;

const MARK = `<path d="${LIT_SIDE}" fill="url(#snow)"/><path d="${SHADED_SIDE}" fill="url(#shade)"/>
  ${atSeal(sealGround('#c63a2b') + sealCharacter('#f7ead7'))}`;

/** The mark in one colour: the shaded side is half transparent and the seal's character is cut out. */
const ONE_COLOUR_MARK = `<mask id="cut">${atSeal(sealGround('#fff') + sealCharacter('#000'))}</mask>
  <path d="${LIT_SIDE}" fill="#fff"/><path d="${SHADED_SIDE}" fill="#fff" fill-opacity=".45"/>
  <rect width="1000" height="1000" fill="#fff" mask="url(#cut)"/>`;

/** The mark's middle moved to the board's, or to a height given, and scaled about it. */
const placed = (mark, scale, middleY = 500) => `<g transform="translate(500 ${middleY}) scale(${scale}) translate(-500 -490)">${mark}</g>`;

const WORDMARK = `<g transform="translate(500 890)" fill="#eef3f9">${capitals(font, '霜嶺 KELVARON', { emSize: 78, spacingEm: 0.16 })}</g>`;

async function draw(name, sizePx, content) {
  const svg = `<svg xmlns="http://www.w3.org/2000/svg" width="${sizePx}" height="${sizePx}" viewBox="0 0 1000 1000">${DEFINITIONS}${content}</svg>`;
  await sharp(Buffer.from(svg))
    .png({ compressionLevel: 9 })
    .toFile(fileURLToPath(new URL(`../../assets/${name}`, import.meta.url)));
}

// Phones cut an adaptive icon to a shape of their own: only a circle of 61 % of its width is sure to
// show. At this scale nothing but the mountain's thin feet reaches beyond it.
const ADAPTIVE_SCALE = 0.6;

await draw('icon.png', 1024, `<rect width="1000" height="1000" fill="url(#night)"/>${placed(MARK, 0.92)}`);
await draw('android-icon-foreground.png', 1024, placed(MARK, ADAPTIVE_SCALE));
await draw('android-icon-monochrome.png', 1024, placed(ONE_COLOUR_MARK, ADAPTIVE_SCALE));
await draw('splash-brand.png', 1024, placed(MARK, 0.9, 440) + WORDMARK);
await draw('brand-mark.png', 570, placed(ONE_COLOUR_MARK, 1));
