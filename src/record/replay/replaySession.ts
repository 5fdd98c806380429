import { ORIGIN } from '@/backend/settings';
import { valueStore } from '@/core/store';
import type { WebViewHandle, WebViewProps } from '@/platform/contract';
import type { Undo } from '@/platform/undo';
import { toGpx } from '@/recording/track/trackGpx';
import type { Track } from '@/recording/track/trackTypes';
import { NativeFilmExport } from './filmExport';
import { type FilmStatus, filmStatusScript, parseFilmMessage } from './filmMessages';
import {
  createReplayHandshake,
  isLegacyReplayReadyMessage,
  isReplayOriginUrl,
  parseReplayAck,
  REPLAY_ACK_TIMEOUT_MS,
  type ReplayAction,
  replayHandshakeReducer,
  replayInjectionScript,
  replayRequestMessage,
} from './replayHandshake';

const BLANK = 'about:blank';

type PageEvents = Omit<WebViewProps, 'url' | 'ref'>;

/** One replay of one track, from the opening of its window to the closing. Every attempt has a page of its own. */
export class ReplaySession {
  readonly handshake;
  /** A film is on its way from the page to another app. */
  readonly filmBusy = valueStore(false);
  /** The page on show. */
  readonly page: { current: WebViewHandle | null } = { current: null };

  private readonly film = new NativeFilmExport((status) => this.reportFilm(status));
  /** The page on show is one of the web origin and has loaded. */
  private pageTrusted = false;
  private timer: ReturnType<typeof setTimeout> | undefined;
  /** Built once, and only when a page is there to take it: a day's track makes megabytes. */
  private gpx: string | null = null;

  constructor(private readonly track: Track) {
    this.handshake = valueStore(createReplayHandshake(`${track.id}-${Date.now().toString(36)}`));
  }

  /** Starts the clock of the first attempt; the answer ends the session. */
  open(): Undo {
    this.startClock();
    return () => {
      clearTimeout(this.timer);
      this.resetPage();
    };
  }

  retry(): void {
    const { attempt } = this.handshake.get();
    this.dispatch({ type: 'retry' });
    if (this.handshake.get().attempt !== attempt) this.startClock();
  }

  /** What the page of an attempt may do and tell. Once another attempt has begun, nothing. */
  eventsOf(attempt: number): PageEvents {
    const isCurrent = () => this.handshake.get().attempt === attempt;
    const whileCurrent =
      <Values extends unknown[]>(hear: (...values: Values) => void) =>
      (...values: Values) => {
        if (isCurrent()) hear(...values);
      };
    return {
      mayOpen: (url) => isCurrent() && this.mayOpen(url),
      onLoadStart: whileCurrent((url) => this.loadStarted(url)),
      onLoad: whileCurrent((url) => this.loaded(url)),
      onMessage: whileCurrent((text, from) => this.heard(text, from)),
      onFailure: whileCurrent(() => this.fail()),
    };
  }

  private dispatch(action: ReplayAction): void {
    this.handshake.set(replayHandshakeReducer(this.handshake.get(), action));
  }

  private startClock(): void {
    const { attempt } = this.handshake.get();
    clearTimeout(this.timer);
    this.timer = setTimeout(() => this.dispatch({ type: 'timeout', attempt }), REPLAY_ACK_TIMEOUT_MS);
  }

  private resetPage(): void {
    this.pageTrusted = false;
    this.film.dispose();
    this.filmBusy.set(false);
  }

  private fail(): void {
    this.resetPage();
    this.dispatch({ type: 'failed', attempt: this.handshake.get().attempt });
  }

  /** The blank page that a web view begins with. */
  private awaitsFirstPage(): boolean {
    const { phase, posted } = this.handshake.get();
    return phase === 'waiting' && !posted;
  }

  private mayOpen(url: string): boolean {
    const allowed = url === BLANK ? this.awaitsFirstPage() : isReplayOriginUrl(ORIGIN, url);
    if (!allowed) this.fail();
    return allowed;
  }

  /** A page that has taken the track and loads anew has lost it. */
  private loadStarted(url: string): void {
    if (this.handshake.get().phase === 'ready' && url !== BLANK) this.fail();
  }

  private loaded(url: string): void {
    if (url === BLANK && this.awaitsFirstPage()) return;
    if (!isReplayOriginUrl(ORIGIN, url)) {
      this.fail();
      return;
    }
    this.pageTrusted = true;
    const { phase, attempt, requestId } = this.handshake.get();
    if (phase !== 'waiting') return;
    this.dispatch({ type: 'posted', attempt });
    this.gpx ??= toGpx(this.track.fixes, this.track.areaName ?? undefined);
    this.page.current?.run(replayInjectionScript(replayRequestMessage(requestId, this.gpx)));
  }

  private heard(text: string, from: string): void {
    if (!isReplayOriginUrl(ORIGIN, from)) {
      this.fail();
      return;
    }
    const { phase, attempt } = this.handshake.get();
    const filmMessage = parseFilmMessage(text);
    if (filmMessage) {
      if (phase === 'ready' && this.pageTrusted) void this.film.receive(filmMessage);
      return;
    }
    const ack = parseReplayAck(text);
    if (ack) this.dispatch({ type: 'ack', ack });
    else if (isLegacyReplayReadyMessage(text)) this.dispatch({ type: 'legacy-ready', attempt });
  }

  private reportFilm(status: FilmStatus): void {
    if (!this.pageTrusted) return;
    if (status.status !== 'chunk') this.filmBusy.set(status.status === 'accepted' || status.status === 'sharing');
    this.page.current?.run(filmStatusScript(status));
  }
}
