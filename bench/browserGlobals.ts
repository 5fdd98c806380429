/** What the browser versions of the phone's facilities look for while they load. */
Object.assign(globalThis, {
  console: { log: () => {}, warn: () => {}, error: () => {} },
  process: { env: {} },
  location: {},
  matchMedia: () => ({ matches: false }),
  sessionStorage: { getItem: () => null },
  addEventListener: () => {},
});
