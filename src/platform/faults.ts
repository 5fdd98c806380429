const pending = new Map<string, string[]>();

/** Makes the next call of an operation fail, given as `facility.function`: `failOnce('keyValue.set')`. */
export function failOnce(operation: string, message = `${operation} was told to fail`): void {
  pending.set(operation, [...(pending.get(operation) ?? []), message]);
}

/** Called by a facility as an operation begins. */
export function failIfTold(operation: string): void {
  const message = pending.get(operation)?.shift();
  if (message !== undefined) throw new Error(message);
}

export function forgetFaults(): void {
  pending.clear();
}
