import type { Files } from '@/platform/contract';

const parts = new Map<string, string[]>();

/** As many of the functions as a recording needs; the engine alone has no files. */
export const files = {
  documentDir: 'file:///',
  exists: (path) => parts.has(path),
  makeDir: () => {},
  readText: (path) => (parts.get(path) ?? []).join(''),
  writeText: (path, text) => void parts.set(path, [text]),
  appendText: (path, text) => void parts.get(path)?.push(text),
  list: async () => [],
} satisfies Partial<Files> as unknown as Files;
