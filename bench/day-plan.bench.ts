import { AppOnPhone } from '../e2e/app';
import { HANDSET } from '../e2e/handset';
import { inBrowser } from './inBrowser';
import { median } from './median';

const SLOWED = 4;
const PRESSES = 40;

/** From the press on another departure to the plan that it gives, on a slowed processor, against a press that opens three buttons. */
export default (): Promise<string[]> =>
  inBrowser(async (browser, url) => {
    const page = await browser.newPage(HANDSET);
    await new AppOnPhone(page, url).open();
    await page.getByTestId('tab-trips').click();
    await page.getByTestId('trips-plan').click();
    await page.getByTestId('plan-start-9').waitFor();
    await page.waitForTimeout(3000);
    const session = await page.context().newCDPSession(page);
    await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWED });

    const departures: number[] = [];
    const presses: number[] = [];
    for (let i = 0; i < PRESSES; i++) {
      departures.push(await page.evaluate(pressMs, `plan-start-${i % 2 === 0 ? 9 : 8}`));
      presses.push(await page.evaluate(pressMs, 'plan-tools'));
    }
    const [departure, plain] = [median(departures), median(presses)];
    return [
      `another departure, processor slowed ${SLOWED} times: ${departure.toFixed(0)} ms, ${(departure / plain).toFixed(1)} × a plain press`,
    ];
  });

/** Until the picture that follows the press has been handed over. */
function pressMs(testId: string): Promise<number> {
  return new Promise((resolve) => {
    setTimeout(() => {
      const start = performance.now();
      document.querySelector<HTMLElement>(`[data-testid="${testId}"]`)!.click();
      requestAnimationFrame(() => setTimeout(() => resolve(performance.now() - start)));
    }, 150);
  });
}
