import * as v from 'valibot';
import { rowsOf } from './json';

// How records from outside are read: by the kind of each field, and each record on its own.

/** A field that may be missing. What is of another kind counts as missing, too. */
export const given = <Kind extends v.GenericSchema>(kind: Kind) => v.fallback(v.optional(kind), undefined);

/** A list without the records that this version of the app cannot read. */
export const listOf = <Schema extends v.GenericSchema>(record: Schema) =>
  v.pipe(
    v.array(v.unknown()),
    v.transform((items) => rowsOf(items, readAs(record))),
  );

/** Reads one record; null for one that this version of the app cannot read. */
export const readAs =
  <Schema extends v.GenericSchema>(record: Schema) =>
  (value: unknown): v.InferOutput<Schema> | null => {
    const parsed = v.safeParse(record, value);
    return parsed.success ? parsed.output : null;
  };
