import { onPhoneEngine } from './phoneEngine';

/** Records sixteen hours, one location after the other. */
export default (): Promise<string[]> => onPhoneEngine('recording.phone.ts', { '@/platform/files': './filesInMemory.ts' });
