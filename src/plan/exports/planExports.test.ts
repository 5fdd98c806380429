import { beforeEach, expect, it, vi } from 'vitest';
import { makeGlobalArea } from '@/core/areas/areas';
import { buildTourPlan } from '@/plan/buildTourPlan';
import { TOMORROWS_INPUT } from '@/plan/examplePlans';
import { files } from '@/platform/files';
import { share } from '@/platform/share';
import { planToTodoke } from './climbingPlan';
import { planFileName } from './fileNames';
import { exportPlanGpx, exportPlanKml, exportPlanShare, exportTodoke } from './planExports';
import { planToGpx, planToKml } from './planGpxKml';
import { EXPORT_DIR } from './shareFile';
import { planToShareText } from './shareText';

vi.mock('@/platform/share', () => ({ share: { available: vi.fn(async () => true), file: vi.fn(async () => {}) } }));

const PLAN = buildTourPlan(TOMORROWS_INPUT);
const LINE = [
  { lon: 142.5, lat: 43.4, eleM: 800 },
  { lon: 142.6, lat: 43.5, eleM: 900 },
];

beforeEach(() => vi.clearAllMocks());

it.each<[string, () => Promise<boolean>, string | null, object]>([
  [
    'kelvaron-plan-2027-01-16-羊蹄山-Mt-Yotei.gpx',
    () => exportPlanGpx(PLAN, LINE, [], 'en'),
    planToGpx(PLAN, LINE, [], 'en'),
    { mimeType: 'application/gpx+xml', uti: 'com.topografix.gpx', title: 'GPX' },
  ],
  [
    'kelvaron-plan-2027-01-16-羊蹄山-Mt-Yotei.kml',
    () => exportPlanKml(PLAN, LINE, [], 'en'),
    planToKml(PLAN, LINE, [], 'en'),
    { mimeType: 'application/vnd.google-earth.kml+xml', uti: 'com.google.earth.kml', title: 'KML' },
  ],
  [
    'kelvaron-plan-2027-01-16-羊蹄山-Mt-Yotei.txt',
    () => exportPlanShare(PLAN, 'zh-Hant'),
    planToShareText(PLAN, 'zh-Hant'),
    { mimeType: 'text/plain', uti: 'public.plain-text', title: 'Trip plan' },
  ],
  [
    'kelvaron-todoke-2027-01-16-羊蹄山-Mt-Yotei.txt',
    () => exportTodoke(PLAN),
    planToTodoke(PLAN),
    { mimeType: 'text/plain', uti: 'public.plain-text', title: '登山届(下書き)' },
  ],
])('shares %s', async (name, act, content, type) => {
  expect(await act()).toBe(true);
  expect(files.readText(`${EXPORT_DIR}/${name}`)).toBe(content);
  expect(share.file).toHaveBeenCalledWith(`${EXPORT_DIR}/${name}`, type);
});

it('has nothing to share for a line of one point', async () => {
  expect([await exportPlanGpx(PLAN, LINE.slice(1), [], 'en'), await exportPlanKml(PLAN, LINE.slice(1), [], 'en')]).toEqual([false, false]);
  expect(share.available).not.toHaveBeenCalled();
});

it('names the file of a plan without a usable date or name', () => {
  const named = (date: string, name: string) => buildTourPlan({ ...TOMORROWS_INPUT, date, area: makeGlobalArea(name, 142.5, 43.4) });
  expect(planFileName(named('', '… / …'), 'txt')).toBe('kelvaron-plan-plan-plan.txt');
  expect(planFileName(named('../2027-01-16', ''), 'txt')).toBe('kelvaron-plan-2027-01-16-43-400-142-500.txt');
});
