/** The browser page shows the app's background until the first screen is drawn. */
export const launchScreen = { keep(): void {}, hide(): void {} };
