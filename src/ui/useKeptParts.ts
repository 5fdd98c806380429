import { useRef } from 'react';
import { keepEqualParts } from '@/core/keepEqualParts';

/** The value, with every part that reads as it did at the last drawing taken from there: what has not changed stays the same object. */
export function useKeptParts<Value>(value: Value): Value {
  const last = useRef({ value, kept: value });
  if (last.current.value !== value) last.current = { value, kept: keepEqualParts(last.current.kept, value) };
  return last.current.kept;
}
