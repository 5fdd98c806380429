import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { type FinishedRecording, recoveredRecording } from '../finishedRecording';
import { clearMarkerFor } from '../journal/activeMarker';
import { deleteJournal, readJournal } from '../journal/journal';
import { activeSessionPath } from '../runningRecording';
import { type RecoveryItem, scanUnfinished } from './recovery';

/** The recordings that wait for the user to go on with them, to save or to discard them. */
export class UnfinishedRecordings {
  private items: readonly RecoveryItem[] = [];
  /** The newest scan; the answers of older ones no longer count. */
  private scan = 0;

  constructor(private readonly show: (change: { recoveries?: readonly RecoveryItem[]; recoveryScanFailed?: boolean }) => void) {}

  has = (path: string): boolean => this.items.some((item) => item.path === path);

  async refresh(): Promise<void> {
    const token = beginAccountDataOperation();
    if (token === null) return;
    const scan = ++this.scan;
    const { items, failed } = await scanUnfinished([activeSessionPath()]);
    if (scan !== this.scan || !canCommitAccountDataOperation(token)) return;
    this.show({ recoveryScanFailed: failed });
    if (!failed) this.list(items.filter(({ path }) => path !== activeSessionPath()));
  }

  /** Lets a scan that is under way come to nothing. */
  dropScan(): void {
    this.scan += 1;
  }

  /** The recording runs again. */
  remove(path: string): void {
    this.dropScan();
    this.list(this.items.filter((item) => item.path !== path));
  }

  async save(path: string): Promise<FinishedRecording> {
    const journal = readJournal(path);
    if (!journal) throw new Error('journal-unreadable');
    await clearMarkerFor(path);
    return recoveredRecording(path, journal);
  }

  async discard(path: string): Promise<void> {
    try {
      await deleteJournal(path);
      await clearMarkerFor(path);
    } finally {
      await this.refresh();
    }
  }

  private list(items: readonly RecoveryItem[]): void {
    this.items = items;
    this.show({ recoveries: items });
  }
}
