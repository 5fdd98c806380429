/** What a caught failure says of itself. */
export const reasonOf = (failure: unknown): string => (failure instanceof Error ? failure.message : String(failure));
