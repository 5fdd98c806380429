import type { Links } from './contract';
import { failable } from './faults';
import { app, events, launch } from './handset.web';
import { webAddress } from './webAddress';

export const links: Links = failable('links', {
  launchUrl: async () => launch.url ?? null,
  onUrl: events.url.add,
  async openWeb(url) {
    const address = webAddress(url);
    app.opened.push(address);
    window.open(address, '_blank', 'noopener');
  },
  dial: async (number) => void app.opened.push(`tel:${number.replace(/[^\d+]/g, '')}`),
  openAppSettings: async () => void app.opened.push('settings:'),
  openBatterySettings: async () => void app.opened.push('settings:battery'),
});
