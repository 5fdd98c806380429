import { failable } from './faults';
import { handset } from './handset.web';

export const { copyText } = failable('clipboard', {
  async copyText(text: string): Promise<void> {
    handset.clipboard = text;
    // The computer's own clipboard is a courtesy to the person at it; many pages may not write there.
    navigator.clipboard?.writeText(text).catch(() => {});
  },
});
