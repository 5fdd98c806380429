import { onPhoneEngine } from './phoneEngine';

/** Saves the same day of ten hours into logbooks of different lengths. */
export default (): Promise<string[]> => onPhoneEngine('logbook.phone.ts');
