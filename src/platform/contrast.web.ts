import type { Contrast } from './contract';

const more = matchMedia('(prefers-contrast: more)');

export const contrast: Contrast = {
  isHigh: async () => more.matches,
  onChange(listener) {
    const tell = () => listener(more.matches);
    more.addEventListener('change', tell);
    return () => more.removeEventListener('change', tell);
  },
};
