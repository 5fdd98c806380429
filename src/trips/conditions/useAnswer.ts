import { useRef, useState } from 'react';

type Asked<Answer> = { question: string; busy: boolean; answer: Answer | null; error: unknown };

/**
 * Asks a service when the user wants it. An answer belongs to the question that it was given to: once the question is another
 * one, it is out of sight and a late one is not heard.
 */
export function useAnswer<Answer>(
  question: string,
  ask: () => Promise<Answer>,
): Omit<Asked<Answer>, 'question'> & { run: () => Promise<void> } {
  const [shown, setShown] = useState<Asked<Answer> | null>(null);
  // A second tap comes before the button is drawn as busy.
  const latest = useRef<Asked<Answer> | null>(null);
  const { busy, answer, error } = shown?.question === question ? shown : { busy: false, answer: null, error: null };

  async function run(): Promise<void> {
    if (latest.current?.question === question && latest.current.busy) return;
    const own: Asked<Answer> = { question, busy: true, answer: null, error: null };
    const show = (next: Asked<Answer>) => {
      latest.current = next;
      setShown(next);
    };
    show(own);
    const outcome = await ask().then(
      (given) => ({ answer: given }),
      (failure) => ({ error: failure }),
    );
    if (latest.current === own) show({ ...own, busy: false, ...outcome });
  }
  return { busy, answer, error, run };
}
