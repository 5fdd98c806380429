import type { Share } from './contract';
import { failable } from './faults';
import { files } from './files';
import { app } from './handset.web';

/** What the app shares is noted on the simulated phone; a file is also saved like a download. */
export const share: Share = failable('share', {
  available: async () => true,
  async file(path, options) {
    const content = new Blob([files.readBytes(path)], { type: options.mimeType });
    const link = document.createElement('a');
    link.href = URL.createObjectURL(content);
    link.download = path.slice(path.lastIndexOf('/') + 1);
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
    app.lastShare = { path, ...options };
  },
  async text(text) {
    app.lastShare = { text };
  },
});
