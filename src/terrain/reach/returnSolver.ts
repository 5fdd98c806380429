import { type TerrainMeta, terrainGrid } from '@/terrain/terrainMeta';
import { REACH_CAP, REACH_NONE, RETURN_GEOMETRY, type ReachPlanes, SKIN_LOAD } from './reach';

// The cheapest way back to a start from every cell of a height grid: a shortest-path search that grows outward from the
// start while every step is priced in the direction home. It works in slices, can stop once the cells of a route are
// settled, and go on later.

export const USER_REACH_QUANT = 5;
/** On a coarser grid gullies and small ridges vanish, and the way back with them. */
const USER_REACH_MAX_PITCH_M = 40;

/** Cells of the height grid, its size in metres and its elevation range. */
export type ReachDims = { W: number; H: number; wm: number; hm: number; emin: number; emax: number };

export function reachDims(meta: TerrainMeta): ReachDims {
  const [W, H] = terrainGrid(meta);
  return { W, H, wm: meta.metric[0], hm: meta.metric[1], emin: meta.ele[0], emax: meta.ele[1] };
}

export type UserReachSolver = {
  /** Nothing left to do for the cells asked for. */
  done: boolean;
  /** Every cell that has a way back is settled. */
  exhausted: boolean;
  settled: number;
  readonly cells: number;
  readonly startCell: number;
  readonly quant: number;
  /** Null once the solver is released. */
  work: Work | null;
};

type Work = {
  W: number;
  H: number;
  heights: Uint16Array;
  /** Metres per step of the heights. */
  heightStepM: number;
  colPitchM: number;
  rowPitchM: number;
  /** Of the eight neighbours: where they lie in the arrays, and how far away. */
  offset: Int32Array;
  distanceM: Float32Array;
  /** Cost of the cheapest way back known. */
  dist: Float32Array;
  climb: Float32Array;
  /** Metres of the way back that do not run downhill. */
  walk: Float32Array;
  /** The field in its published form, final for settled cells. `maxslope` begins as the cell's own slope. */
  planes: ReachPlanes;
  /** The neighbour number through which the search came to the cell; the way back leaves in the opposite direction. */
  cameBy: Uint8Array;
  /** The cell's slot in the heap. */
  slot: Int32Array;
  /** Cells by `dist`, the smallest in slot 1; the children of slot i are 2i and 2i + 1. */
  heap: Int32Array;
  heapSize: number;
  /** Which cells the caller waits for; null for the whole grid. */
  want: Uint8Array | null;
  wantLeft: number;
};

const ROW_OFFSETS = [-1, -1, -1, 0, 0, 1, 1, 1] as const;
const COLUMN_OFFSETS = [-1, 0, 1, -1, 1, -1, 0, 1] as const;
const SEED = 255;
const NEVER_QUEUED = -1;
const SETTLED = -2;

export function userReachFeasible({ W, H, wm, hm }: ReachDims): { ok: boolean; pitchM: number } {
  const pitchM = Math.max(wm / Math.max(1, W - 1), hm / Math.max(1, H - 1));
  return { ok: pitchM <= USER_REACH_MAX_PITCH_M, pitchM };
}

/** `wanted`: the cells to settle; without any, the whole grid. */
export function startUserReach(
  heights: Uint16Array,
  { W, H, wm, hm, emin, emax }: ReachDims,
  startCell: number,
  quant = USER_REACH_QUANT,
  wanted: readonly number[] | Int32Array = [],
): UserReachSolver {
  const cells = W * H;
  const colPitchM = wm / (W - 1);
  const rowPitchM = hm / (H - 1);
  const work: Work = {
    W,
    H,
    heights,
    heightStepM: (emax - emin) / 65535,
    colPitchM,
    rowPitchM,
    offset: Int32Array.from(ROW_OFFSETS, (row, k) => row * W + COLUMN_OFFSETS[k]!),
    distanceM: Float32Array.from(ROW_OFFSETS, (row, k) => Math.hypot(row * rowPitchM, COLUMN_OFFSETS[k]! * colPitchM)),
    dist: new Float32Array(cells).fill(Number.POSITIVE_INFINITY),
    climb: new Float32Array(cells),
    walk: new Float32Array(cells),
    planes: { skin: emptyPlane(cells), climb: emptyPlane(cells), push: emptyPlane(cells), maxslope: emptyPlane(cells) },
    cameBy: new Uint8Array(cells),
    slot: new Int32Array(cells).fill(NEVER_QUEUED),
    heap: new Int32Array(cells + 1),
    heapSize: 0,
    want: null,
    wantLeft: 0,
  };
  const startRow = Math.floor(startCell / W);
  const startColumn = startCell % W;
  for (let row = Math.max(0, startRow - 1); row <= Math.min(H - 1, startRow + 1); row++) {
    for (let column = Math.max(0, startColumn - 1); column <= Math.min(W - 1, startColumn + 1); column++) {
      const cell = row * W + column;
      work.dist[cell] = 0;
      work.cameBy[cell] = SEED;
      work.planes.maxslope[cell] = slopeDegAt(work, cell);
      work.heapSize += 1;
      work.heap[work.heapSize] = cell;
      work.slot[cell] = work.heapSize;
    }
  }
  aim(work, wanted);
  return { done: false, exhausted: false, settled: 0, cells, startCell, quant, work };
}

/** Settles up to `budget` cells and says whether the solver is done. */
export function stepUserReach(solver: UserReachSolver, budget: number): boolean {
  const { work } = solver;
  if (solver.done || !work) return true;
  const { W, H, heights, heightStepM, offset, distanceM, dist, climb, walk, planes, cameBy, slot, heap, want } = work;
  const { skin: skinBytes, climb: climbBytes, push: pushBytes, maxslope } = planes;
  const { quant } = solver;
  const { cliffTan, pushGrade, pushQuant } = RETURN_GEOMETRY;
  const { glideGrade, bleedGrade, glide, bleed, push, climb: climbCost } = SKIN_LOAD;
  let { heapSize, wantLeft } = work;
  let left = budget;

  while (left > 0 && heapSize > 0 && !(want && wantLeft === 0)) {
    left -= 1;
    const cell = heap[1]!;
    slot[cell] = SETTLED;
    const last = heap[heapSize]!;
    heapSize -= 1;
    if (heapSize > 0) siftDown(heap, slot, dist, heapSize, last);
    if (want && want[cell] === 1) {
      want[cell] = 2;
      wantLeft -= 1;
    }

    const height = heights[cell]!;
    const by = cameBy[cell]!;
    if (by !== SEED) {
      const next = cell - offset[by]!;
      const riseM = (heights[next]! - height) * heightStepM;
      const stepM = distanceM[by]!;
      climb[cell] = climb[next]! + Math.max(0, riseM);
      walk[cell] = walk[next]! + (-riseM / stepM < pushGrade ? stepM : 0);
      if (maxslope[next]! > maxslope[cell]!) maxslope[cell] = maxslope[next]!;
    }
    const costHere = dist[cell]!;
    skinBytes[cell] = inSteps(costHere, quant);
    climbBytes[cell] = inSteps(climb[cell]!, quant);
    pushBytes[cell] = inSteps(walk[cell]!, pushQuant);

    const row = (cell / W) | 0;
    const column = cell - row * W;
    const inside = row > 0 && row < H - 1 && column > 0 && column < W - 1;
    for (let k = 0; k < 8; k++) {
      if (!inside && isOutside(row + ROW_OFFSETS[k]!, column + COLUMN_OFFSETS[k]!, W, H)) continue;
      const neighbour = cell + offset[k]!;
      const place = slot[neighbour]!;
      if (place === SETTLED) continue;
      // Downhill from the neighbour to here is the easy direction.
      const stepM = distanceM[k]!;
      const dropM = (heights[neighbour]! - height) * heightStepM;
      const grade = dropM / stepM;
      if (grade > cliffTan || grade < -cliffTan) continue;
      const cost =
        grade >= glideGrade
          ? glide * stepM
          : grade >= bleedGrade
            ? bleed * stepM
            : dropM >= 0
              ? push * stepM
              : push * stepM - climbCost * dropM;
      if (costHere + cost >= dist[neighbour]!) continue;
      dist[neighbour] = costHere + cost;
      cameBy[neighbour] = k;
      if (place === NEVER_QUEUED) {
        maxslope[neighbour] = slopeDegAt(work, neighbour);
        heapSize += 1;
        siftUp(heap, slot, dist, heapSize, neighbour);
      } else {
        siftUp(heap, slot, dist, place, neighbour);
      }
    }
  }

  work.heapSize = heapSize;
  work.wantLeft = wantLeft;
  solver.settled += budget - left;
  solver.exhausted = heapSize === 0;
  solver.done = solver.exhausted || (want !== null && wantLeft === 0);
  return solver.done;
}

const inSteps = (value: number, step: number): number => Math.min(REACH_CAP, (value / step + 0.5) | 0);
const emptyPlane = (cells: number): Uint8Array => new Uint8Array(cells).fill(REACH_NONE);

const isOutside = (row: number, column: number, W: number, H: number): boolean => row < 0 || row >= H || column < 0 || column >= W;

/** Puts a cell into the heap at the given slot or nearer to the root. */
function siftUp(heap: Int32Array, slot: Int32Array, dist: Float32Array, from: number, cell: number): void {
  const cost = dist[cell]!;
  let at = from;
  while (at > 1) {
    const parent = heap[at >> 1]!;
    if (dist[parent]! <= cost) break;
    heap[at] = parent;
    slot[parent] = at;
    at >>= 1;
  }
  heap[at] = cell;
  slot[cell] = at;
}

/** Puts a cell in the place of the root that was taken off. */
function siftDown(heap: Int32Array, slot: Int32Array, dist: Float32Array, size: number, cell: number): void {
  const cost = dist[cell]!;
  let at = 1;
  for (let child = 2; child <= size; child = at * 2) {
    if (child < size && dist[heap[child + 1]!]! < dist[heap[child]!]!) child += 1;
    const smaller = heap[child]!;
    if (dist[smaller]! >= cost) break;
    heap[at] = smaller;
    slot[smaller] = at;
    at = child;
  }
  heap[at] = cell;
  slot[cell] = at;
}

/** Slope of the ground at a cell over its neighbours on both axes, whole degrees. */
function slopeDegAt({ W, H, heights, heightStepM, colPitchM, rowPitchM }: Work, cell: number): number {
  const row = (cell / W) | 0;
  const column = cell - row * W;
  const west = column > 0 ? 1 : 0;
  const east = column < W - 1 ? 1 : 0;
  const north = row > 0 ? 1 : 0;
  const south = row < H - 1 ? 1 : 0;
  const eastward = ((heights[cell + east]! - heights[cell - west]!) * heightStepM) / ((west + east) * colPitchM);
  const southward = ((heights[cell + south * W]! - heights[cell - north * W]!) * heightStepM) / ((north + south) * rowPitchM);
  return Math.floor((Math.atan(Math.sqrt(eastward * eastward + southward * southward)) * 180) / Math.PI + 0.5);
}

/** Turns a solver that stopped at its wanted cells towards others, or the whole grid. False when it was released. */
export function resumeUserReach(solver: UserReachSolver, wanted: readonly number[] | Int32Array = []): boolean {
  const { work } = solver;
  if (!work) return false;
  if (solver.exhausted) return true;
  aim(work, wanted);
  solver.done = work.want !== null && work.wantLeft === 0;
  return true;
}

function aim(work: Work, wanted: readonly number[] | Int32Array): void {
  const { slot } = work;
  work.want = wanted.length > 0 ? new Uint8Array(slot.length) : null;
  work.wantLeft = 0;
  for (const cell of wanted) {
    if (!work.want || cell < 0 || cell >= slot.length || work.want[cell] !== 0) continue;
    const settled = slot[cell] === SETTLED;
    work.want[cell] = settled ? 2 : 1;
    if (!settled) work.wantLeft += 1;
  }
}

export type UserReachPlanes = ReachPlanes & {
  settled: number;
  cells: number;
  startCell: number;
  quant: number;
  /** False when the solver stopped at its wanted cells: only settled cells are final then. */
  complete: boolean;
};

/** The field so far, in the bytes of a published one. The solver stays usable. */
export function quantiseUserReach({ work, cells, quant, settled, startCell, exhausted }: UserReachSolver): UserReachPlanes {
  if (!work) throw new Error('the return solver was released');
  const planes = {
    skin: work.planes.skin.slice(),
    climb: work.planes.climb.slice(),
    push: work.planes.push.slice(),
    maxslope: work.planes.maxslope.slice(),
  };
  // Cells that were reached but not settled have a cost that may still fall.
  for (let i = 1; i <= work.heapSize; i++) {
    const cell = work.heap[i]!;
    planes.skin[cell] = inSteps(work.dist[cell]!, quant);
    planes.climb[cell] = 0;
    planes.push[cell] = 0;
  }
  return { ...planes, settled, cells, startCell, quant, complete: exhausted };
}

export const userReachProgress = ({ settled, cells }: UserReachSolver): number => (cells === 0 ? 1 : Math.min(1, settled / cells));

/** Gives the solver's memory back: about 26 bytes a cell. */
export function releaseUserReach(solver: UserReachSolver): void {
  solver.work = null;
}

/** The whole field in one go, for callers that need not yield. */
export function computeUserReach(heights: Uint16Array, dims: ReachDims, startCell: number, quant = USER_REACH_QUANT): UserReachPlanes {
  const solver = startUserReach(heights, dims, startCell, quant);
  stepUserReach(solver, solver.cells);
  return quantiseUserReach(solver);
}
