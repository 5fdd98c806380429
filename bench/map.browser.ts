import { Map as BareMap } from 'maplibre-gl';
import { gsiStyle } from '@/baseMap/baseStyles';
import { padBounds } from '@/core/tilePacks';

// Runs in the app's page, beside the app, whose first peak is Yotei.

const PEAK_META = 'https://kelvaron.example/terrain/yotei/yotei.meta.json';

declare global {
  interface Window {
    timeBareMap: typeof timeBareMap;
    timeMapTab: typeof timeMapTab;
  }
}

/** The time until the renderer alone has drawn the peak, in a box as large as the app's map. */
async function timeBareMap(): Promise<number> {
  const { bbox } = await (await fetch(PEAK_META)).json();
  const tabBarTop = document.querySelector('[data-testid="tab-map"]')!.getBoundingClientRect().top;
  const container = document.createElement('div');
  container.style.cssText = `position: fixed; left: 0; top: 0; width: 100%; height: ${tabBarTop}px`;
  document.body.append(container);
  const startedAt = performance.now();
  const map = new BareMap({
    container,
    style: gsiStyle(),
    bounds: padBounds(bbox),
    fitBoundsOptions: { padding: 24 },
    attributionControl: false,
  });
  await map.once('idle');
  const tookMs = performance.now() - startedAt;
  map.remove();
  container.remove();
  return tookMs;
}

/** The time from the press on the tab until the app says that its map is drawn. */
function timeMapTab(): Promise<number> {
  const { log } = console;
  const startedAt = performance.now();
  return new Promise((resolve) => {
    console.log = (...values) => {
      log(...values);
      if (values[0] !== '[judge] field2d-idle') return;
      console.log = log;
      resolve(performance.now() - startedAt);
    };
    document.querySelector<HTMLElement>('[data-testid="tab-map"]')!.click();
  });
}

window.timeBareMap = timeBareMap;
window.timeMapTab = timeMapTab;
