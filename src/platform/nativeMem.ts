import { requireOptionalNativeModule } from 'expo';
import type { NativeMem } from './contract';

/** The app's own module in modules/native-mem; null in a build without it. */
export const nativeMem: NativeMem | null = requireOptionalNativeModule<NativeMem>('NativeMem');
