import { expect, it } from 'vitest';
import { assertAssetResponse, looksLikeHtml, parseJsonBytes, textBytes } from './assetChecks';
import { asTerrainAssetError, isTerrainAssetIntegrityError, TerrainAssetError } from './assetError';

const bytes = (text: string): Uint8Array => new TextEncoder().encode(text);

const failureOf = (action: () => unknown): TerrainAssetError | null => {
  try {
    action();
    return null;
  } catch (failure) {
    return failure as TerrainAssetError;
  }
};

it.each([
  ['meta.json', 200, 'application/json; charset=utf-8', null],
  ['meta.json', 200, 'Application/GEO+JSON', null],
  ['meta.json', 200, 'text/plain', 'meta.json returned unexpected content type text/plain'],
  ['meta.json', 200, null, 'meta.json returned unexpected content type (missing)'],
  ['height.bin', 200, 'binary/octet-stream', null],
  ['height.bin', 200, 'image/png', 'height.bin returned unexpected content type image/png'],
  ['height.bin', 200, 'text/html; charset=utf-8', 'height.bin returned HTML'],
  ['relief.jpg', 200, 'image/jpg', null],
  ['meta.json', 404, 'application/json', 'meta.json returned HTTP 404'],
])('judges a reply for %s with status %i and type %s', (asset, status, type, message) => {
  expect(failureOf(() => assertAssetResponse(status, status === 200, type, asset, 'url'))?.message ?? null).toBe(message);
});

it('calls only those statuses retryable that may pass', () => {
  const retryable = [400, 404, 408, 429, 500, 503].filter(
    (status) => failureOf(() => assertAssetResponse(status, false, null, 'meta.json', 'url'))?.retryable,
  );
  expect(retryable).toEqual([408, 429, 500, 503]);
});

it('recognises a web page behind blanks and a byte-order mark', () => {
  expect(looksLikeHtml(Uint8Array.of(0xef, 0xbb, 0xbf, ...bytes('  \n<!DOCTYPE HTML><p>')))).toBe(true);
  expect(looksLikeHtml(bytes(`${' '.repeat(30)}<html lang="ja">`))).toBe(true);
  expect(looksLikeHtml(bytes('<htm'))).toBe(false);
  expect(looksLikeHtml(bytes('<?xml version="1.0"?>'))).toBe(false);
  expect(looksLikeHtml(textBytes('<BODY class="x">'))).toBe(true);
});

it.each([
  [[0xef, 0xbb, 0xbf, ...bytes('{}')], null],
  [bytes('   '), 'empty'],
  [bytes('<html>'), 'html'],
  [bytes('{"a":'), 'json'],
  [[0x22, 0xc0, 0x80, 0x22], 'json'], // an overlong null
  [[0x22, 0xed, 0xa0, 0x80, 0x22], 'json'], // half a surrogate pair
  [[0x22, 0xe2, 0x82], 'json'], // cut inside a character
])('reads the JSON bytes %j or says why not', (given, code) => {
  expect(failureOf(() => parseJsonBytes(Uint8Array.from(given), 'meta.json', 'url'))?.code ?? null).toBe(code);
});

it('tells damaged data from data out of reach', () => {
  const error = (...[code, source]: [TerrainAssetError['code'], TerrainAssetError['source']]) =>
    isTerrainAssetIntegrityError(new TerrainAssetError(code, 'a', 'u', 'm', { source }));
  expect([error('length', 'network'), error('json', 'disk'), error('io', 'disk')]).toEqual([true, true, true]);
  expect([error('io', 'network'), error('http', 'network'), error('unpublished', 'disk')]).toEqual([false, false, false]);
  expect(isTerrainAssetIntegrityError(new Error('other'))).toBe(false);

  const known = new TerrainAssetError('http', 'a', 'u', 'm');
  expect(asTerrainAssetError(known, 'b', 'v')).toBe(known);
  expect(asTerrainAssetError(new Error('no route'), 'relief.jpg', 'v')).toMatchObject({
    code: 'io',
    message: 'Could not load relief.jpg: no route',
    retryable: true,
  });
});
