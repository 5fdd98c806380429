import type { Files } from './contract';

const told = new Map<string, Error[]>();

/** Makes the next call of one function fail: `failOnce('keyValue.set')`. For tests. */
export function failOnce(operation: string, message = `${operation} was told to fail`): void {
  told.set(operation, [...(told.get(operation) ?? []), new Error(message)]);
}

const NEEDS_ROOM = /^keyValue\.set$|^files\.(write|append|copy|download)/;
let full = false;

/** While the phone is full nothing can be stored, but everything read and deleted. For tests. */
export function setStorageFull(isFull: boolean): void {
  full = isFull;
}

export const toldFailure = (operation: string): Error | undefined =>
  told.get(operation)?.shift() ?? (full && NEEDS_ROOM.test(operation) ? new Error('no space left on the phone') : undefined);

/** A facility's functions, each of which can be told to fail. Those named as `throwing` throw, the others reject. */
export function failable<Facility extends object>(name: string, facility: Facility, throwing: readonly (keyof Facility)[] = []): Facility {
  const wrapped = { ...facility };
  for (const key of Object.keys(facility) as (keyof Facility & string)[]) {
    const call = facility[key];
    if (typeof call !== 'function') continue;
    const failing = (...values: unknown[]) => {
      const failure = toldFailure(`${name}.${key}`);
      if (!failure) return call(...values);
      if (throwing.includes(key)) throw failure;
      return Promise.reject(failure);
    };
    wrapped[key] = failing as typeof call;
  }
  return wrapped;
}

export const failableFiles = (files: Files): Files =>
  failable('files', files, [
    'exists',
    'size',
    'makeDir',
    'readText',
    'readBytes',
    'writeText',
    'appendText',
    'writeBytes',
    'appendBytes',
    'delete',
    'deleteDir',
  ]);
