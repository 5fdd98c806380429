import { motion } from '@/platform/motion';
import { useStore } from './hooks';
import { createSystemSwitch } from './systemSwitch';

const store = createSystemSwitch({ read: () => motion.isReduced(), listen: (onChange) => motion.onChange(onChange) });

export const useReducedMotion = (): boolean => useStore(store);
