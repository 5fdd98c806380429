import { gpx } from '@tmcw/togeojson';
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { ORIGIN } from '@/backend/settings';
import type { Undo } from '@/platform/undo';
import { CLIMB, walk } from '@/recording/track/trackFixture';
import { computeStats } from '@/recording/track/trackStats';
import type { Track } from '@/recording/track/trackTypes';
import { isLegacyReplayReadyMessage, isReplayOriginUrl, parseReplayAck, replayUrl } from './replayHandshake';
import { ReplaySession } from './replaySession';

vi.mock('@/platform/share', () => ({ share: { available: async () => true, file: async () => {} } }));

const fixes = walk([{ seconds: 60, ...CLIMB }]);
const TOUR: Track = {
  id: 'trk-1',
  areaId: null,
  areaName: 'Yōtei "north"\u2028</script>',
  startedAt: fixes[0]!.t,
  endedAt: fixes.at(-1)!.t,
  fixes,
  stats: computeStats(fixes),
};
const PAGE = replayUrl(ORIGIN, 'en');
const FILM = {
  type: 'kelvaron-film',
  version: 1,
  requestId: 'film_1',
  stage: 'start',
  mime: 'video/mp4',
  filename: '',
  totalBytes: 3,
  totalChunks: 1,
};

describe('the words of the handshake', () => {
  it('names the page in every language', () => {
    expect(replayUrl('https://a.example//', 'ja')).toBe('https://a.example/ja/plan/?tier=high&app=1');
    expect(replayUrl('https://a.example', 'zh-Hant')).toBe('https://a.example/plan/?tier=high&app=1&lang=zh-Hant');
  });

  it('knows its own origin', () => {
    expect(isReplayOriginUrl('https://a.example', 'https://a.example/plan/')).toBe(true);
    for (const url of ['https://a.example:8443/', 'http://a.example/', 'https://a.example.evil.example/', 'about:blank', '']) {
      expect(isReplayOriginUrl('https://a.example', url), url).toBe(false);
    }
  });

  it('takes only a proper acknowledgement', () => {
    const ack = { type: 'kelvaron-replay-ack', version: 1, requestId: 'a:0', status: 'accepted' };
    expect(parseReplayAck(JSON.stringify({ ...ack, more: true }))).toEqual(ack);
    for (const wrong of [{ version: '1' }, { status: 'done' }, { requestId: '' }, { type: 'buddy-join' }]) {
      expect(parseReplayAck(JSON.stringify({ ...ack, ...wrong }))).toBeNull();
    }
    for (const text of ['[]', 'null', '{', undefined]) expect(parseReplayAck(text) || isLegacyReplayReadyMessage(text)).toBeFalsy();
  });
});

describe('ReplaySession', () => {
  let session: ReplaySession;
  let close: Undo;
  let scripts: string[];
  const phase = () => session.handshake.get().phase;
  const page = (attempt = 0) => session.eventsOf(attempt);
  const answer = (fields: object = {}) =>
    JSON.stringify({
      type: 'kelvaron-replay-ack',
      version: 1,
      requestId: session.handshake.get().requestId,
      status: 'accepted',
      ...fields,
    });
  const makeReady = () => {
    page().onLoad(PAGE);
    page().onMessage(answer(), ORIGIN);
  };

  beforeEach(() => {
    vi.useFakeTimers();
    scripts = [];
    session = new ReplaySession(TOUR);
    session.page.current = { run: (script) => scripts.push(script) };
    close = session.open();
  });
  afterEach(() => {
    close();
    vi.useRealTimers();
  });

  it('hands the track over, whatever its name holds, until the page answers', () => {
    page().onLoad('about:blank');
    page().onLoad(PAGE);
    const posts: string[] = [];
    vi.spyOn(window, 'postMessage').mockImplementation((message: string) => void posts.push(message));
    expect(scripts[0]).not.toContain('\u2028');
    // biome-ignore lint/security/noGlobalEval: the page runs it just like this
    expect(globalThis.eval(scripts[0]!)).toBe(true);
    vi.advanceTimersByTime(10_000);
    expect(posts).toHaveLength(18);

    const request = JSON.parse(posts[17]!);
    expect(request).toMatchObject({ type: 'kelvaron-replay', version: 1, requestId: session.handshake.get().requestId });
    const [track] = gpx(new DOMParser().parseFromString(request.gpx, 'text/xml')).features;
    expect(track?.geometry).toMatchObject({ coordinates: { length: fixes.length } });
    expect(track?.properties?.name).toContain('Yōtei "north"');
  });

  it('is ready when the page has taken the track, and stays so', () => {
    page().onMessage(answer(), ORIGIN);
    expect(phase()).toBe('waiting');
    page().onLoad(PAGE);
    page().onMessage(answer({ requestId: 'another:0' }), ORIGIN);
    expect(phase()).toBe('waiting');
    page().onMessage(answer(), ORIGIN);
    vi.advanceTimersByTime(60_000);
    expect(phase()).toBe('ready');
  });

  it('takes the word of an older page', () => {
    page().onLoad(PAGE);
    page().onMessage('{"type":"buddy-join"}', ORIGIN);
    expect(phase()).toBe('ready');
  });

  it('gives up after seven seconds, and begins anew with a page of its own', () => {
    page().onLoad(PAGE);
    vi.advanceTimersByTime(7000);
    expect(phase()).toBe('unavailable');
    session.retry();
    expect(session.handshake.get()).toMatchObject({
      phase: 'waiting',
      attempt: 1,
      posted: false,
      requestId: expect.stringMatching(/^trk-1-\w+:1$/),
    });

    // The page of the first attempt no longer counts.
    page(0).onFailure();
    page(0).onMessage('{}', 'https://elsewhere.example');
    expect(page(0).mayOpen(PAGE)).toBe(false);
    expect(phase()).toBe('waiting');
    vi.advanceTimersByTime(7000);
    expect(phase()).toBe('unavailable');
  });

  it.each<[string, () => void]>([
    ['a link leads elsewhere', () => expect(page().mayOpen('https://elsewhere.example/')).toBe(false)],
    ['the page empties itself', () => expect(page().mayOpen('about:blank')).toBe(false)],
    ['the page loads anew', () => page().onLoadStart(PAGE)],
    ['another page has loaded', () => page().onLoad('https://elsewhere.example/')],
    ['another page speaks', () => page().onMessage(answer(), 'https://elsewhere.example')],
    ['the page breaks down', () => page().onFailure()],
  ])('ends when %s', (_, happen) => {
    makeReady();
    happen();
    expect(phase()).toBe('unavailable');
  });

  it('takes a film only from a page that has the track', async () => {
    const film = JSON.stringify(FILM);
    page().onLoad(PAGE);
    page().onMessage(film, ORIGIN);
    await vi.advanceTimersByTimeAsync(0);
    expect(session.filmBusy.get()).toBe(false);

    page().onMessage(answer(), ORIGIN);
    page().onMessage(film, ORIGIN);
    await vi.advanceTimersByTimeAsync(0);
    expect(session.filmBusy.get()).toBe(true);
    expect(scripts.at(-1)).toContain('"status":"accepted"');

    const told = scripts.length;
    page().onFailure();
    expect(session.filmBusy.get()).toBe(false);
    expect(scripts).toHaveLength(told);
  });
});
