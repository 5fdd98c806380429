import { fieldsOf } from '@/core/json';
import { scriptLiteral } from '@/core/text/scriptLiteral';
import { shortSlug } from '@/plan/exports/fileNames';

// The replay page sends a film as JSON texts: a start, numbered chunks of base64, an end; or a cancel.

export const FILM_TYPE = 'kelvaron-film';
export const FILM_STATUS_EVENT = 'kelvaron-film-status';

export const FILM_MAX_BYTES = 50 * 1024 * 1024;
/** Bytes of film in every chunk but the last. */
export const FILM_CHUNK_BYTES = 96 * 1024;
export const FILM_MAX_BASE64 = (FILM_CHUNK_BYTES / 3) * 4;
const MAX_MESSAGE_LENGTH = 130 * 1024;

const MIME_TYPES = ['video/mp4', 'video/webm'] as const;
export type FilmMime = (typeof MIME_TYPES)[number];

type Stage<Name extends string> = { type: typeof FILM_TYPE; version: 1; requestId: string; stage: Name };
export type FilmStart = Stage<'start'> & { mime: FilmMime; filename: string; totalBytes: number; totalChunks: number };
export type FilmChunk = Stage<'chunk'> & { index: number; base64: string };
export type FilmMessage = FilmStart | FilmChunk | Stage<'end'> | Stage<'cancel'>;

export type FilmProgress = Pick<FilmStart, 'requestId' | 'totalBytes' | 'totalChunks'> & { receivedBytes: number; nextIndex: number };

export type FilmError = 'busy' | 'unavailable' | 'timeout' | 'cancelled' | 'invalid-sequence' | 'export-failed';

/** What the page hears of its transfer. */
export type FilmStatus = { requestId: string } & (
  | { status: 'accepted' | 'sharing' | 'complete' }
  | { status: 'chunk'; nextIndex: number }
  | { status: 'error'; message: FilmError }
);

/** Null for whatever breaks a rule of the exchange. */
export function parseFilmMessage(text: string): FilmMessage | null {
  if (text.length > MAX_MESSAGE_LENGTH) return null;
  const message = fieldsOf(text);
  if (message.type !== FILM_TYPE || message.version !== 1 || !matches(message.requestId, /^[\w-]{1,100}$/)) return null;
  const common = { type: FILM_TYPE, version: 1, requestId: message.requestId } as const;
  switch (message.stage) {
    case 'start':
      return parseStart(message, { ...common, stage: 'start' });
    case 'chunk':
      return isCount(message.index) && isBase64(message.base64)
        ? { ...common, stage: 'chunk', index: message.index, base64: message.base64 }
        : null;
    case 'end':
    case 'cancel':
      return { ...common, stage: message.stage };
    default:
      return null;
  }
}

function parseStart({ mime, filename, totalBytes, totalChunks }: Record<string, unknown>, common: Stage<'start'>): FilmStart | null {
  const knownMime = MIME_TYPES.find((known) => known === mime);
  if (!knownMime || typeof filename !== 'string' || filename.length > 240) return null;
  if (!isCount(totalBytes) || totalBytes < 1 || totalBytes > FILM_MAX_BYTES) return null;
  if (totalChunks !== Math.ceil(totalBytes / FILM_CHUNK_BYTES)) return null;
  return { ...common, mime: knownMime, filename: filmFilename(filename, knownMime), totalBytes, totalChunks };
}

/** The page's suggestion, made safe: no folders, and the extension that the type asks for. */
export const filmFilename = (suggested: string, mime: FilmMime): string =>
  `${shortSlug(suggested.replace(/\.[^./\\]*$/, ''), 40, 'kelvaron-film')}.${mime === 'video/mp4' ? 'mp4' : 'webm'}`;

export const startFilmProgress = ({ requestId, totalBytes, totalChunks }: FilmStart): FilmProgress => ({
  requestId,
  totalBytes,
  totalChunks,
  receivedBytes: 0,
  nextIndex: 0,
});

/** The progress after a chunk; throws when it is not the chunk that is due, or not of the size that is due. */
export function advanceFilmProgress(progress: FilmProgress, { requestId, index, base64 }: FilmChunk): FilmProgress {
  const { nextIndex, totalChunks, totalBytes, receivedBytes } = progress;
  if (requestId !== progress.requestId || index !== nextIndex || nextIndex >= totalChunks) throw new Error('invalid-sequence');
  const padding = base64.endsWith('==') ? 2 : base64.endsWith('=') ? 1 : 0;
  const size = (base64.length / 4) * 3 - padding;
  if (size !== Math.min(FILM_CHUNK_BYTES, totalBytes - receivedBytes)) throw new Error('invalid-size');
  return { ...progress, receivedBytes: receivedBytes + size, nextIndex: nextIndex + 1 };
}

export const filmComplete = ({ receivedBytes, totalBytes, nextIndex, totalChunks }: FilmProgress): boolean =>
  receivedBytes === totalBytes && nextIndex === totalChunks;

/** Run in the page, it tells the page's own script. */
export const filmStatusScript = (status: FilmStatus): string =>
  `window.dispatchEvent(new CustomEvent('${FILM_STATUS_EVENT}', { detail: ${scriptLiteral(status)} })); true;`;

const matches = (value: unknown, pattern: RegExp): value is string => typeof value === 'string' && pattern.test(value);
const isCount = (value: unknown): value is number => Number.isInteger(value) && Number(value) >= 0;
const isBase64 = (value: unknown): value is string =>
  typeof value === 'string' && value.length <= FILM_MAX_BASE64 && value.length % 4 === 0 && /^[A-Za-z\d+/]+={0,2}$/.test(value);
