type Fields = Record<string, unknown>;

export const isRecord = (value: unknown): value is Fields => typeof value === 'object' && value !== null && !Array.isArray(value);

/** The value itself when it is one of the choices. */
export const oneOf = <Choice extends string>(choices: readonly Choice[], value: unknown): Choice | null =>
  choices.find((choice) => choice === value) ?? null;

/** The rows of a list that `read` understands. The others, or what is no list at all, go to `leaveOut`. */
export function rowsOf<Row>(list: unknown, read: (row: unknown) => Row | null, leaveOut: (odd: unknown) => void = () => {}): Row[] {
  if (!Array.isArray(list)) {
    leaveOut(list);
    return [];
  }
  return list.flatMap((item: unknown) => {
    const row = read(item);
    if (row !== null) return [row];
    leaveOut(item);
    return [];
  });
}

/** What a text from outside or from storage holds. Damaged text stands for itself: it is something, but neither record nor list. */
export function jsonOf(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

/** The fields of the object that a text holds. A missing or damaged text has none. */
export function fieldsOf(text: string | null): Fields {
  const value = jsonOf(text ?? '{}');
  return isRecord(value) ? value : {};
}
