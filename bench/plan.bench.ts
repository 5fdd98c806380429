import { onPhoneEngine } from './phoneEngine';

/** Builds a whole plan, and paints the way back over a mountain. */
export default (): Promise<string[]> => onPhoneEngine('plan.phone.ts');
