import { type AccountDataToken, beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { b64ToBytes } from '@/core/bytes';
import { EXPORT_DIR, type FileType } from '@/plan/exports/shareFile';
import { files } from '@/platform/files';
import { share } from '@/platform/share';
import {
  advanceFilmProgress,
  type FilmChunk,
  type FilmError,
  type FilmMessage,
  type FilmMime,
  type FilmProgress,
  type FilmStart,
  type FilmStatus,
  filmComplete,
  startFilmProgress,
} from './filmMessages';

/** From the acceptance of a film to its last message. */
export const FILM_TRANSFER_TIMEOUT_MS = 120_000;

const FILE_TYPES: Record<FilmMime, FileType> = {
  'video/mp4': { mimeType: 'video/mp4', uti: 'public.mpeg-4', title: 'Kelvaron' },
  'video/webm': { mimeType: 'video/webm', uti: 'org.webmproject.webm', title: 'Kelvaron' },
};

type Transfer = { path: string; mime: FilmMime; progress: FilmProgress; token: AccountDataToken };

/** Takes a film from the replay page, chunk by chunk into a file, and opens the share sheet on it. One film at a time. */
export class NativeFilmExport {
  private transfer: Transfer | null = null;
  /** The film whose start is still being prepared. */
  private pendingId: string | null = null;
  /** Raised by whatever makes a start under way pointless. */
  private generation = 0;
  private timer: ReturnType<typeof setTimeout> | undefined;
  private sharing = false;

  constructor(private readonly report: (status: FilmStatus) => void) {}

  /** Forgets the transfer and its file, unless the share sheet is open on it. */
  clearTransfer(): void {
    clearTimeout(this.timer);
    const path = this.transfer?.path;
    this.transfer = null;
    this.pendingId = null;
    if (path === undefined || this.sharing) return;
    try {
      files.delete(path);
    } catch {
      // It lies in the cache and goes with it.
    }
  }

  dispose(): void {
    this.generation += 1;
    this.clearTransfer();
  }

  /** Never rejects: whatever goes wrong is reported to the page. */
  async receive(message: FilmMessage): Promise<void> {
    if (message.stage === 'start') return this.start(message);
    if (message.stage === 'cancel') return this.cancel(message.requestId);

    const { transfer } = this;
    if (transfer?.progress.requestId !== message.requestId || this.sharing) return this.fail(message.requestId, 'invalid-sequence');
    try {
      if (!canCommitAccountDataOperation(transfer.token)) throw new Error('the account is being deleted');
      if (message.stage === 'chunk') this.append(transfer, message);
      else await this.finish(transfer);
    } catch {
      this.sharing = false;
      this.dispose();
      this.fail(message.requestId, 'export-failed');
    }
  }

  private async start(message: FilmStart): Promise<void> {
    const { requestId } = message;
    if (this.transfer || this.pendingId !== null || this.sharing) return this.fail(requestId, 'busy');
    this.generation += 1;
    const { generation } = this;
    this.pendingId = requestId;
    const token = beginAccountDataOperation();
    const canShare = token !== null && (await share.available().catch(() => false));
    if (generation !== this.generation) return;
    try {
      if (!canShare || !canCommitAccountDataOperation(token)) throw new Error('nothing can be shared now');
      const path = `${EXPORT_DIR}/film-${requestId}-${message.filename}`;
      files.makeDir(EXPORT_DIR);
      files.writeBytes(path, new Uint8Array());
      this.transfer = { path, mime: message.mime, progress: startFilmProgress(message), token };
      this.pendingId = null;
    } catch {
      this.clearTransfer();
      return this.fail(requestId, 'unavailable');
    }
    this.timer = setTimeout(() => {
      this.fail(requestId, 'timeout');
      this.dispose();
    }, FILM_TRANSFER_TIMEOUT_MS);
    this.report({ requestId, status: 'accepted' });
  }

  private cancel(requestId: string): void {
    if (this.sharing || requestId !== (this.transfer?.progress.requestId ?? this.pendingId)) return;
    this.dispose();
    this.fail(requestId, 'cancelled');
  }

  private append(transfer: Transfer, chunk: FilmChunk): void {
    const progress = advanceFilmProgress(transfer.progress, chunk);
    files.appendBytes(transfer.path, b64ToBytes(chunk.base64));
    transfer.progress = progress;
    this.report({ requestId: chunk.requestId, status: 'chunk', nextIndex: progress.nextIndex });
  }

  private async finish({ path, mime, progress }: Transfer): Promise<void> {
    if (!filmComplete(progress) || files.size(path) !== progress.totalBytes) throw new Error('the film is not complete');
    clearTimeout(this.timer);
    this.sharing = true;
    this.report({ requestId: progress.requestId, status: 'sharing' });
    await share.file(path, FILE_TYPES[mime]);
    // The other app may still be reading the file: it stays.
    this.transfer = null;
    this.sharing = false;
    this.report({ requestId: progress.requestId, status: 'complete' });
  }

  private fail(requestId: string, message: FilmError): void {
    this.report({ requestId, status: 'error', message });
  }
}
