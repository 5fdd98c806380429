/** What the network does in place of a good answer. */
export type Failure =
  | { kind: 'status'; status: number }
  /** A maintenance page that claims success. */
  | { kind: 'page' }
  /** Half of the true answer, then a closed connection. */
  | { kind: 'cut' }
  /** The true answer, late. */
  | { kind: 'delay'; ms: number }
  /** No answer, the connection stays open. */
  | { kind: 'silence' };

type Fault = { path: string; times: number; failure: Failure };

let faults: Fault[] = [];

function parseFailure(text: unknown): Failure {
  const [kind, figure] = String(text).split(':');
  const value = Number(figure);
  if (kind === 'html') return { kind: 'page' };
  if (kind === 'cut') return { kind: 'cut' };
  if (kind === 'silent') return { kind: 'silence' };
  if (kind === 'delay' && value >= 0) return { kind: 'delay', ms: value };
  if (kind === 'status' && value >= 200 && value <= 599) return { kind: 'status', status: value };
  throw new Error(`"as" is status:503, html, cut, delay:5000 or silent, not ${text}`);
}

/** Takes `{ path, times, as }`: the next `times` requests whose host and path begin with `path` fail like that. */
export function addFault(order: unknown): void {
  const { path, times = 1, as } = (order ?? {}) as Record<string, unknown>;
  if (typeof path !== 'string' || path === '')
    throw new Error('"path" is a host and the beginning of a path, such as kelvaron.example/terrain/');
  if (!Number.isInteger(times) || Number(times) < 1) throw new Error('"times" is a whole number from 1');
  faults.push({ path, times: Number(times), failure: parseFailure(as) });
}

export function clearFaults(): void {
  faults = [];
}

/** The failure that this request meets, if one was ordered; uses up one of its times. */
export function takeFailure(address: string): Failure | null {
  const fault = faults.find(({ path }) => address.startsWith(path));
  if (!fault) return null;
  fault.times -= 1;
  if (fault.times === 0) faults = faults.filter((other) => other !== fault);
  return fault.failure;
}
