import { beginAccountDataOperation, canCommitAccountDataOperation } from './accountData';

/** Does one thing with the account's data at a time, and tells `onChange` when one begins or ends. */
export function oneOperation(onChange: () => void) {
  let current: symbol | null = null;

  function end(): void {
    current = null;
    onChange();
  }

  return {
    isUnderWay: () => current !== null,
    /** Whatever is under way counts no more. */
    drop: end,
    /** Does nothing while another one is under way. After each wait `step` asks whether it still counts. */
    async run(step: (counts: () => boolean) => Promise<void>): Promise<void> {
      const token = beginAccountDataOperation();
      if (token === null || current) return;
      const own = Symbol('operation');
      current = own;
      onChange();
      try {
        await step(() => current === own && canCommitAccountDataOperation(token));
      } finally {
        if (current === own) end();
      }
    },
  };
}
