/** Lets the screen draw and fingers be heard before a long piece of work goes on. */
export const nextTurn = (): Promise<void> => new Promise((resolve) => setTimeout(() => resolve(), 0));
