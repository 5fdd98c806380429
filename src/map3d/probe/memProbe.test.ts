import { beforeEach, expect, test } from 'vitest';
import { beginAccountDataOperation, beginAccountDeletionBarrier, finishAccountDeletionBarrier } from '@/core/account/accountData';
import { gpuStat } from '../frames/gpuStat';
import { lastProbe, type ProbeRow, type ProbeStatus, probeCsv, probeVerdict, runProbe } from './memProbe';

const MB = 1024;
let shown: boolean[];

/** Runs with a heap that grows as told, in MB, and a view that draws at once. */
async function run(heapMb: (n: number) => number, { stopAfter = 99, during = (_n: number) => {}, lowMemAt = 0 } = {}) {
  shown = [];
  let n = 0;
  await runProbe({
    memory: {
      gc() {},
      snapshot: () => ({
        heapAllocKb: heapMb(n) * MB,
        totalPssKb: -1,
        graphicsKb: 0,
        jvmUsedKb: MB,
        sysAvailKb: MB,
        sysLowMem: n === lowMemAt,
      }),
    },
    device: 'a phone',
    show: (open) => {
      shown.push(open);
      if (open) gpuStat.at += 1;
    },
    isStopped: () => n >= stopAfter,
    token: beginAccountDataOperation(),
    onCycle: (cycle) => {
      n = cycle;
      during(cycle);
    },
    wait: async () => {},
  });
  return lastProbe.get()!;
}

beforeEach(() => Object.assign(gpuStat, { roots: 1, geoms: 2, texs: 3, progs: 4, at: 0 }));

test('a run opens and closes the view thirty times and says how the heap grows', async () => {
  const record = await run((n) => 100 + n);
  expect([record.status, record.rows.length, shown.filter(Boolean).length, shown.at(-1)]).toEqual(['complete', 30, 30, false]);
  expect(record.rows[1]).toMatchObject({ n: 2, allocMb: 102, deltaMb: 1, pssMb: null, gfxMb: 0, roots: 1, frame: true });
  expect(probeVerdict(record)).toMatchObject({ kind: 'flat', overall: expect.closeTo(1) });
  expect(probeCsv(record).split('\n').slice(0, 3)).toEqual([
    '# a phone · status=complete',
    'round,allocMb,pssMb,gfxMb,jvmMb,geoms,texs,progs,roots,frame',
    '1,101.0,—,0.0,1.0,2,3,4,1,1',
  ]);
});

test('it ends before the system ends the app', async () => {
  expect(await run((n) => 400 * n)).toMatchObject({ status: 'ceiling', rows: { length: 4 } });
  expect(await run(() => 1200, { lowMemAt: 7 })).toMatchObject({ status: 'lowmem', rows: { length: 7 } });
  expect(await run(() => 9, { stopAfter: 3 })).toMatchObject({ status: 'stopped', rows: { length: 3 } });
});

test('nothing is written once the account is being deleted', async () => {
  const record = await run(() => 9, { during: (n) => n === 4 && beginAccountDeletionBarrier() });
  finishAccountDeletionBarrier();
  expect([record.rows.length, shown.at(-1)]).toEqual([3, false]);
});

test('the verdict looks at the whole run and at its end', () => {
  const record = (status: ProbeStatus, ...allocMb: number[]) => ({
    device: '',
    status,
    rows: allocMb.map((mb, i) => ({ n: i + 1, allocMb: mb }) as ProbeRow),
  });
  const rise = (perCycle: number, count = 30) => Array.from({ length: count }, (_, i) => 100 + perCycle * i);
  const levelling = Array.from({ length: 30 }, (_, i) => 100 + 12 * Math.min(i, 16));
  expect([
    probeVerdict(record('complete', ...rise(1, 5))),
    ...[rise(1, 7), rise(2.9), rise(3.1), levelling].map((heap) => probeVerdict(record('complete', ...heap))?.kind),
    probeVerdict(record('running', ...rise(1)))?.kind,
  ]).toEqual([null, 'unclear', 'flat', 'linear', 'plateau', 'killed']);
});
