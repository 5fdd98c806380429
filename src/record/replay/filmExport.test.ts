import { beforeEach, describe, expect, it, vi } from 'vitest';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from '@/core/account/accountData';
import { EXPORT_DIR } from '@/plan/exports/shareFile';
import { files } from '@/platform/files';
import { share } from '@/platform/share';
import { FILM_TRANSFER_TIMEOUT_MS, NativeFilmExport } from './filmExport';
import { FILM_CHUNK_BYTES, FILM_MAX_BYTES, type FilmMessage, type FilmStatus, filmStatusScript, parseFilmMessage } from './filmMessages';

vi.mock('@/platform/share', () => ({ share: { available: vi.fn(async () => true), file: vi.fn(async () => {}) } }));

const FIRST_CHUNK = 'AAEC'.repeat(FILM_CHUNK_BYTES / 3);

const film = (fields: Record<string, unknown>) => JSON.stringify({ type: 'kelvaron-film', version: 1, requestId: 'film_1', ...fields });
const start = { stage: 'start', mime: 'video/webm', filename: '羊蹄山 2026/01.mp4', totalBytes: FILM_CHUNK_BYTES + 1, totalChunks: 2 };
const chunk = (index: number, base64: string) => ({ stage: 'chunk', index, base64 });

const parsed = (fields: Record<string, unknown>): FilmMessage => {
  const message = parseFilmMessage(film(fields));
  if (!message) throw new Error('the message broke a rule');
  return message;
};

describe('parseFilmMessage', () => {
  it('makes the suggested name safe', () => {
    const named = (filename: string) => parseFilmMessage(film({ ...start, filename }));
    expect(named('../a/Yotei run.mov')).toMatchObject({ filename: 'a-Yotei-run.webm' });
    expect(named('….mp4')).toMatchObject({ filename: 'kelvaron-film.webm' });
    // The 40th unit is the first half of a rare character.
    expect(named(`${'a'.repeat(39)}𠮷`)).toMatchObject({ filename: `${'a'.repeat(39)}.webm` });
  });

  it.each([
    ['an empty film', { ...start, totalBytes: 0, totalChunks: 0 }],
    ['a film beyond the limit', { ...start, totalBytes: FILM_MAX_BYTES + 1, totalChunks: 534 }],
    ['a wrong number of chunks', { ...start, totalChunks: 3 }],
    ['an unknown type', { ...start, mime: 'video/avi' }],
    ['an id that could lead elsewhere', { ...start, requestId: '../film' }],
    ['a negative index', chunk(-1, 'AAEC')],
    ['broken base64', chunk(0, 'AAE')],
    ['an unknown stage', { stage: 'pause' }],
  ])('refuses %s', (_, fields) => {
    expect(parseFilmMessage(film(fields))).toBeNull();
  });
});

it('hands the page its status as a script that no text can break', () => {
  let heard: unknown;
  window.addEventListener('kelvaron-film-status', (event) => {
    heard = (event as CustomEvent).detail;
  });
  const status = { requestId: 'a"\u2028</script>', status: 'complete' } as const;
  const script = filmStatusScript(status);
  expect(script).not.toContain('\u2028');
  // biome-ignore lint/security/noGlobalEval: the page runs it just like this
  expect(globalThis.eval(script)).toBe(true);
  expect(heard).toEqual(status);
});

describe('NativeFilmExport', () => {
  let reports: FilmStatus[];
  let receiver: NativeFilmExport;
  const path = `${EXPORT_DIR}/film-film_1-羊蹄山-2026-01.webm`;
  const send = async (...messages: Record<string, unknown>[]) => {
    for (const fields of messages) await receiver.receive(parsed(fields));
  };
  const told = () => reports.map((report) => (report.status === 'error' ? report.message : report.status));

  beforeEach(() => {
    files.deleteDir(EXPORT_DIR);
    vi.clearAllMocks();
    reports = [];
    receiver = new NativeFilmExport((status) => reports.push(status));
  });

  it('writes the chunks into a file and shares it', async () => {
    await send(start, chunk(0, FIRST_CHUNK), chunk(1, 'Aw=='), { stage: 'end' });
    expect(reports).toEqual([
      { requestId: 'film_1', status: 'accepted' },
      { requestId: 'film_1', status: 'chunk', nextIndex: 1 },
      { requestId: 'film_1', status: 'chunk', nextIndex: 2 },
      { requestId: 'film_1', status: 'sharing' },
      { requestId: 'film_1', status: 'complete' },
    ]);
    expect(share.file).toHaveBeenCalledWith(path, { mimeType: 'video/webm', uti: 'org.webmproject.webm', title: 'Kelvaron' });
    const written = files.readBytes(path);
    expect([written.length, ...written.slice(-3)]).toEqual([FILM_CHUNK_BYTES + 1, 1, 2, 3]);
  });

  it.each([
    ['a chunk comes twice', [chunk(0, FIRST_CHUNK), chunk(0, FIRST_CHUNK)]],
    ['a chunk is too short', [chunk(0, 'AAEC')]],
    ['the film ends early', [chunk(0, FIRST_CHUNK), { stage: 'end' }]],
  ])('drops the film when %s', async (_, messages) => {
    await send(start, ...messages);
    expect(told().at(-1)).toBe('export-failed');
    expect(files.exists(path)).toBe(false);
    // And is ready for the next one.
    await send(start);
    expect(told().at(-1)).toBe('accepted');
    receiver.dispose();
  });

  it('drops the film when an account deletion begins', async () => {
    await send(start);
    beginAccountDeletionBarrier();
    await send(chunk(0, FIRST_CHUNK));
    cancelAccountDeletionBarrier();
    expect(told()).toEqual(['accepted', 'export-failed']);
    expect(files.exists(path)).toBe(false);
  });

  it('takes one film at a time', async () => {
    await send(start, { ...start, requestId: 'film_2' }, { ...chunk(0, FIRST_CHUNK), requestId: 'film_2' });
    await send({ stage: 'cancel', requestId: 'film_2' }, chunk(0, FIRST_CHUNK));
    expect(told()).toEqual(['accepted', 'busy', 'invalid-sequence', 'chunk']);
    await send({ stage: 'cancel' });
    expect(told().at(-1)).toBe('cancelled');
    expect(files.exists(path)).toBe(false);
  });

  it('forgets a start that is cancelled before it was accepted', async () => {
    const starting = send(start);
    await send({ stage: 'cancel' });
    await starting;
    expect(told()).toEqual(['cancelled']);
    expect(files.exists(path)).toBe(false);
  });

  it('keeps sharing what is complete, whatever the page says', async () => {
    let closeSheet = () => {};
    vi.mocked(share.file).mockReturnValueOnce(new Promise((resolve) => (closeSheet = resolve)));
    await send({ ...start, totalBytes: 3, totalChunks: 1 }, chunk(0, 'AAEC'));
    const ending = send({ stage: 'end' });
    await send({ stage: 'cancel' }, { ...start, requestId: 'film_2' });
    closeSheet();
    await ending;
    expect(told()).toEqual(['accepted', 'chunk', 'sharing', 'busy', 'complete']);
    expect(files.exists(path)).toBe(true);
  });

  it('gives up on a film that does not end', async () => {
    vi.useFakeTimers();
    await send(start);
    vi.advanceTimersByTime(FILM_TRANSFER_TIMEOUT_MS);
    vi.useRealTimers();
    expect(told()).toEqual(['accepted', 'timeout']);
    expect(files.exists(path)).toBe(false);
  });
});
