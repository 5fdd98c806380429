import type { NativeMem } from './contract';

/** A browser tells nothing of the memory outside its scripts. */
export const nativeMem: NativeMem | null = null;
