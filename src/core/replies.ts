import * as v from 'valibot';

// How records from outside are read: by the kind of each field, and each record on its own.

/** A field that may be missing. What is of another kind counts as missing, too. */
export const given = <Kind extends v.GenericSchema>(kind: Kind) => v.fallback(v.optional(kind), undefined);

/** A list without the records that this version of the app cannot read. */
export const listOf = <Schema extends v.GenericSchema>(record: Schema) =>
  v.pipe(
    v.array(v.unknown()),
    v.transform((items) =>
      items.flatMap((item): v.InferOutput<Schema>[] => {
        const parsed = v.safeParse(record, item);
        return parsed.success ? [parsed.output] : [];
      }),
    ),
  );
