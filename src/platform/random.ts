export function randomUuid(): string {
  throw new Error('random is being written');
}
