import { type AccountDataToken, canCommitAccountDataOperation } from '@/core/account/accountData';
import { fieldsOf } from '@/core/json';
import { storedValue } from '@/core/storedValue';
import type { MemSnapshot, NativeMem } from '@/platform/contract';
import { gpuStat } from '../frames/gpuStat';

// Does the 3D view give its memory back? It is opened and closed many times, and the process's memory is read in between. Every
// cycle is stored at once: a run that the system ends can still be read the next time.

export const PROBE_CYCLES = 30;
export const CEILING_MB = 1200;
const FIRST_FRAME_MS = 15_000;
const FRAME_TEST_MS = 120;
const SETTLE_MS = 900;
const AFTER_CLOSING_MS = 1400;
const AFTER_GC_MS = 400;

/** What a cycle left behind. Sizes in MB, null where the system gives none. */
export type ProbeRow = {
  n: number;
  allocMb: number | null;
  deltaMb: number | null;
  pssMb: number | null;
  gfxMb: number | null;
  jvmMb: number | null;
  availMb: number | null;
  /** Of the graphics memory, while the view was open. */
  geoms: number;
  texs: number;
  progs: number;
  roots: number;
  /** The view drew in time. */
  frame: boolean;
  lowMem: boolean;
};

/** "running" is also what a run leaves that the system ended. */
export type ProbeStatus = 'running' | 'lowmem' | 'ceiling' | 'stopped' | 'complete';
export type ProbeRecord = { device: string; status: ProbeStatus; rows: readonly ProbeRow[] };

export const lastProbe = storedValue<ProbeRecord | null>('kelvaron.memprobe.v1', null, parseRecord, JSON.stringify);

function parseRecord(text: string): ProbeRecord | null {
  const record = fieldsOf(text);
  return Array.isArray(record.rows) ? (record as ProbeRecord) : null;
}

type ProbeRun = {
  memory: NativeMem;
  device: string;
  /** Opens or closes the 3D view. */
  show: (open: boolean) => void;
  isStopped: () => boolean;
  token: AccountDataToken;
  onCycle: (n: number) => void;
  wait?: (ms: number) => Promise<void>;
};

const wait = (ms: number) => new Promise<void>((resolve) => setTimeout(resolve, ms));

/** Runs until all cycles are done or something ends them. `lastProbe` tells how far it has come. */
export async function runProbe({ memory, device, show, isStopped, token, onCycle, wait: pause = wait }: ProbeRun): Promise<void> {
  const rows: ProbeRow[] = [];
  const keep = (status: ProbeStatus) => {
    if (canCommitAccountDataOperation(token)) lastProbe.set({ device, status, rows: [...rows] });
  };
  const mayGoOn = () => !isStopped() && canCommitAccountDataOperation(token);

  let ending: ProbeStatus | null = null;
  keep('running');
  for (let n = 1; n <= PROBE_CYCLES && !ending && mayGoOn(); n++) {
    onCycle(n);
    const openedAt = gpuStat.at;
    show(true);
    for (let waitedMs = 0; gpuStat.at <= openedAt && waitedMs < FIRST_FRAME_MS && !isStopped(); waitedMs += FRAME_TEST_MS) {
      await pause(FRAME_TEST_MS);
    }
    const frame = gpuStat.at > openedAt;
    await pause(SETTLE_MS);
    const { geoms, texs, progs, roots } = gpuStat;
    show(false);
    await pause(AFTER_CLOSING_MS);
    memory.gc();
    await pause(AFTER_GC_MS);
    if (!canCommitAccountDataOperation(token)) break;

    const row = { n, ...sizes(memory.snapshot(), rows.at(-1)), geoms, texs, progs, roots, frame };
    rows.push(row);
    keep('running');
    if (row.lowMem) ending = 'lowmem';
    else if ((row.allocMb ?? 0) > CEILING_MB) ending = 'ceiling';
  }
  keep(ending ?? (rows.length < PROBE_CYCLES ? 'stopped' : 'complete'));
}

function sizes({ heapAllocKb, totalPssKb, graphicsKb, jvmUsedKb, sysAvailKb, sysLowMem }: MemSnapshot, last: ProbeRow | undefined) {
  const [allocMb, pssMb, gfxMb, jvmMb, availMb] = [heapAllocKb, totalPssKb, graphicsKb, jvmUsedKb, sysAvailKb].map((kb) =>
    kb < 0 ? null : kb / 1024,
  ) as [number | null, number | null, number | null, number | null, number | null];
  const before = last?.allocMb ?? null;
  return {
    allocMb,
    deltaMb: allocMb === null || before === null ? null : allocMb - before,
    pssMb,
    gfxMb,
    jvmMb,
    availMb,
    lowMem: sysLowMem,
  };
}

/** How much the native heap grows with each cycle from one on, by least squares; null without enough figures. */
export function slopeMbPerRound(rows: readonly ProbeRow[], firstCycle: number): number | null {
  const points = rows.flatMap(({ n, allocMb }) => (n >= firstCycle && allocMb !== null ? [{ n, allocMb }] : []));
  if (points.length < 4) return null;
  const meanN = points.reduce((sum, { n }) => sum + n, 0) / points.length;
  const meanMb = points.reduce((sum, { allocMb }) => sum + allocMb, 0) / points.length;
  const spread = points.reduce((sum, { n }) => sum + (n - meanN) ** 2, 0);
  return points.reduce((sum, { n, allocMb }) => sum + (n - meanN) * (allocMb - meanMb), 0) / spread;
}

const VERDICT_ROWS = 6;
const SETTLED_CYCLE = 5;
const FLAT_MB = 3;
const PLATEAU = 0.35;

export type ProbeVerdict = {
  kind: 'killed' | 'lowmem' | 'ceiling' | 'unclear' | 'flat' | 'plateau' | 'linear';
  tone: 'ok' | 'warn' | 'bad';
  overall: number | null;
  late: number | null;
};

/** What the rows say; null as long as there are too few. */
export function probeVerdict({ rows, status }: ProbeRecord): ProbeVerdict | null {
  if (rows.length < VERDICT_ROWS) return null;
  const overall = slopeMbPerRound(rows, SETTLED_CYCLE);
  const late = slopeMbPerRound(rows, Math.max(SETTLED_CYCLE, Math.floor(rows.length / 2)));
  const says = (kind: ProbeVerdict['kind'], tone: ProbeVerdict['tone']) => ({ kind, tone, overall, late });
  if (status === 'running') return says('killed', 'bad');
  if (status === 'lowmem' || status === 'ceiling') return says(status, 'bad');
  if (overall === null) return says('unclear', 'warn');
  if (overall < FLAT_MB) return says('flat', 'ok');
  return late !== null && late < PLATEAU * overall ? says('plateau', 'warn') : says('linear', 'bad');
}

export const probeFigure = (value: number | null): string => (value === null ? '—' : value.toFixed(1));

export function probeCsv({ device, status, rows }: ProbeRecord): string {
  const lines = rows.map(({ n, allocMb, pssMb, gfxMb, jvmMb, geoms, texs, progs, roots, frame }) =>
    [n, ...[allocMb, pssMb, gfxMb, jvmMb].map(probeFigure), geoms, texs, progs, roots, frame ? 1 : 0].join(','),
  );
  return [`# ${device} · status=${status}`, 'round,allocMb,pssMb,gfxMb,jvmMb,geoms,texs,progs,roots,frame', ...lines].join('\n');
}
