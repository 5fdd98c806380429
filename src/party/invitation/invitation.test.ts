import readQr from 'jsqr';
import { expect, it } from 'vitest';
import { ORIGIN } from '@/backend/settings';
import { qrMatrix } from '@/platform/qrCode';
import { typedCode, validateCode } from './partyCode';
import { buddyInviteUrl, parseBuddyInvite } from './partyLinks';
import { buddyQrSvg } from './qrCode';

const CODE = 'ABCDEFGH2345';
const LINK = `${ORIGIN}/buddy/#${CODE}`;

it.each([
  [` ${CODE.toLowerCase()}\n`, CODE],
  ['ABC234', 'ABC234'],
  ['ABCDEF1', null],
  ['ABCDE1', null],
  ['ABCDEO', null],
  [`${CODE}A`, null],
])('takes %j for the code %s', (text, code) => {
  expect(validateCode(text)).toBe(code);
});

it.each(['abcd efgh-2345', 'ＡＢＣＤ　ＥＦＧＨー２３４５'])('takes %j when it is typed', (text) => {
  expect([typedCode(text), validateCode(text)]).toEqual([CODE, null]);
});

it('makes a link only of a code', () => {
  expect([buddyInviteUrl(CODE.toLowerCase()), buddyInviteUrl('nonsense')]).toEqual([LINK, null]);
});

it.each([
  [`  ${LINK} `, CODE],
  [LINK.replace('/buddy/', '/ja/buddy/'), CODE],
  [LINK.replace('/buddy/', '/zh-Hant/buddy'), CODE],
  [LINK.replace('kelvaron', 'KELVARON'), CODE],
  [`${ORIGIN}/buddy/#%41BCDEF`, 'ABCDEF'],
  [`${ORIGIN}/buddy/#%4`, null],
  [LINK.replace('/buddy/', '/en/buddy/'), null],
  [LINK.replace('/buddy/', '/Buddy/'), null],
  [LINK.replace('/buddy/', '/buddy/x'), null],
  [LINK.replace('#', '?a=1#'), null],
  [LINK.replace('https://', 'https://user@'), null],
  [LINK.replace('https:', 'http:'), null],
  [LINK.replace(ORIGIN, 'https://another.example'), null],
  [LINK + ' '.repeat(257 - LINK.length), null],
  [CODE, null],
  [null, null],
])('reads %j as %s', (link, code) => {
  expect(parseBuddyInvite(link)).toBe(code);
});

it('draws a link that a camera can read', () => {
  const { size, data } = qrMatrix(LINK);
  const drawing = buddyQrSvg({ size, data });
  expect(drawing).toContain(`viewBox="0 0 ${size + 8} ${size + 8}"`);

  // The squares of the drawing as a picture of four pixels each.
  const side = (size + 8) * 4;
  const pixels = new Uint8ClampedArray(side * side * 4).fill(255);
  for (const [, x, y] of drawing.matchAll(/M(\d+),(\d+)h1v1h-1z/g)) {
    for (let i = 0; i < 16; i++) {
      const at = ((Number(y) * 4 + (i >> 2)) * side + Number(x) * 4 + (i & 3)) * 4;
      pixels.fill(0, at, at + 3);
    }
  }
  expect(readQr(pixels, side, side)?.data).toBe(LINK);
  expect(() => buddyQrSvg({ size: 20, data: new Array(400).fill(true) })).toThrow('Invalid QR matrix');
  expect(() => buddyQrSvg({ size: 21, data: [] })).toThrow('Invalid QR matrix');
});
