import { gpx } from '@tmcw/togeojson';
import { beforeEach, expect, it, vi } from 'vitest';
import { beginAccountDeletionBarrier, cancelAccountDeletionBarrier } from '@/core/account/accountData';
import { failOnce } from '@/platform/faults';
import { files } from '@/platform/files';
import { share } from '@/platform/share';
import { CLIMB, RUN, walk } from '@/recording/track/trackFixture';
import { slug, tourStem } from './fileNames';
import { deleteExportCacheForAccountDeletion, EXPORT_DIR } from './shareFile';
import { exportTourGpx, exportTourPostcard } from './tourExports';

vi.mock('@/platform/share', () => ({ share: { available: vi.fn(async () => true), file: vi.fn(async () => {}) } }));

const START_MS = new Date(2026, 0, 9, 7, 5).getTime();
const FIXES = walk([
  { seconds: 600, ...CLIMB },
  { seconds: 60, ...RUN },
]);

const exported = async () => (files.exists(EXPORT_DIR) ? (await files.list(EXPORT_DIR)).map(({ name }) => name) : []);

beforeEach(() => {
  deleteExportCacheForAccountDeletion();
  vi.clearAllMocks();
});

it('names files so that every system takes them', () => {
  expect(tourStem(START_MS, '羊蹄山 Mt Yōtei (north)/')).toBe('kelvaron-2026-01-09-0705-羊蹄山-Mt-Yōtei-north');
  expect(tourStem(START_MS, null)).toBe('kelvaron-2026-01-09-0705-tour');
  expect(slug('… / …', 'plan')).toBe('plan');
  // 149 bytes of text, then a hyphen at the limit.
  expect(slug(`${'山'.repeat(49)}ab ${'山'.repeat(50)}`, 'tour')).toBe(`${'山'.repeat(49)}ab`);
  expect(slug('山'.repeat(300), 'tour')).toBe('山'.repeat(50));
});

it('shares a track that an independent reader understands', async () => {
  expect(await exportTourGpx(FIXES, START_MS, 'Yōtei & <north>')).toBe(true);

  const path = `${EXPORT_DIR}/kelvaron-2026-01-09-0705-Yōtei-north.gpx`;
  expect(share.file).toHaveBeenCalledWith(path, { mimeType: 'application/gpx+xml', uti: 'com.topografix.gpx', title: 'GPX' });
  const [track] = gpx(new DOMParser().parseFromString(files.readText(path), 'text/xml')).features;
  expect(track?.properties?.name).toBe('Yōtei & <north>');
  expect(track?.geometry).toMatchObject({ type: 'LineString', coordinates: { length: FIXES.length } });
});

it('replaces an export of the same name', async () => {
  await exportTourPostcard(btoa('first, longer'), START_MS, 'Yotei');
  await exportTourPostcard(btoa('second'), START_MS, 'Yotei');
  expect(await exported()).toEqual(['kelvaron-2026-01-09-0705-Yotei.png']);
  expect(files.readText(`${EXPORT_DIR}/kelvaron-2026-01-09-0705-Yotei.png`)).toBe('second');
});

it.each<[string, () => Promise<boolean>]>([
  ['there is nothing to export', () => exportTourGpx([], START_MS)],
  ['the picture is empty', () => exportTourPostcard('', START_MS)],
  [
    'the phone cannot share',
    () => {
      vi.mocked(share.available).mockResolvedValueOnce(false);
      return exportTourGpx(FIXES, START_MS);
    },
  ],
  [
    'an account deletion is under way',
    () => {
      beginAccountDeletionBarrier();
      return exportTourGpx(FIXES, START_MS);
    },
  ],
  [
    'a deletion begins meanwhile',
    () => {
      const answer = exportTourGpx(FIXES, START_MS);
      beginAccountDeletionBarrier();
      return answer;
    },
  ],
])('answers false and writes nothing when %s', async (_, act) => {
  expect(await act()).toBe(false);
  cancelAccountDeletionBarrier();
  expect(await exported()).toEqual([]);
  expect(share.file).not.toHaveBeenCalled();
});

it('answers false when writing or sharing fails', async () => {
  failOnce('files.writeText');
  expect(await exportTourGpx(FIXES, START_MS)).toBe(false);
  vi.mocked(share.file).mockRejectedValueOnce(new Error('no app takes it'));
  expect(await exportTourGpx(FIXES, START_MS)).toBe(false);
});
