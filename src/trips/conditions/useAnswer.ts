import { useState } from 'react';

type Asked<Answer> = { question: string; busy: boolean; answer: Answer | null; error: unknown };

/**
 * Asks a service when the user wants it. An answer belongs to the question that it was given to: once the question is another
 * one, it is out of sight and a late one is not heard.
 */
export function useAnswer<Answer>(question: string, ask: () => Promise<Answer>): Omit<Asked<Answer>, 'question'> & { run: () => void } {
  const [asked, setAsked] = useState<Asked<Answer> | null>(null);
  const { busy, answer, error } = asked?.question === question ? asked : { busy: false, answer: null, error: null };

  async function run() {
    if (busy) return;
    const own: Asked<Answer> = { question, busy: true, answer: null, error: null };
    setAsked(own);
    const settle = (outcome: Partial<Asked<Answer>>) =>
      setAsked((latest) => (latest === own ? { ...own, busy: false, ...outcome } : latest));
    await ask().then(
      (given) => settle({ answer: given }),
      (failure) => settle({ error: failure }),
    );
  }
  return { busy, answer, error, run };
}
