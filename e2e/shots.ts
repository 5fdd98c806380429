import { mkdirSync, rmSync } from 'node:fs';
import { chromium } from '@playwright/test';
import sharp from 'sharp';
import { AppOnPhone, startWorld } from './app';
import { BROWSER, HANDSET } from './handset';
import { logged, MOUNTAIN_DRAWN } from './map3d';
import { acceptInvitation, foundParty, openPartySheet, secondPhone, shareFrom } from './parties';
import prepareTerrain from './prepareTerrain';
import { restartWithoutRecording, startRecording, travel } from './recording';
import { openLogbook, openReport } from './savedTour';
import { fillIn, openEvent } from './signup';

/** Every screen of the app, and how a person gets there from a fresh start. */
const SCREENS: Record<string, (app: AppOnPhone) => Promise<void>> = {
  'first-run': (app) => app.open({ firstRun: true }),
  map: (app) => app.open(),
  forecast: async (app) => {
    await app.open();
    // It has its label once the forecast has come.
    await app.page.locator('[data-testid=map-cloud-strip][aria-label]').click();
    await app.page.getByTestId('map-wx-legend').click();
  },
  mountain: openMountain,
  'powder-layer': async (app) => {
    await openMountain(app);
    await app.page.getByTestId('map-pill-powder').click();
  },
  trips: (app) => openTab(app, 'trips'),
  plan: openPlan,
  'saved-plan': async (app) => {
    await openPlan(app);
    await app.page.getByTestId('plan-tools').click();
    await app.page.getByTestId('plan-keep').click();
    await app.page.locator('dialog button').click();
    await app.page.getByTestId('saved-plans-open').click();
    await app.page.getByTestId(/^saved-plan-/).click();
  },
  record: (app) => openTab(app, 'record'),
  recording: record,
  'recording-ended': async (app) => {
    await record(app);
    await travel(app, 8, [1500, 9000]);
  },
  'record-unfinished': async (app) => {
    await record(app);
    await restartWithoutRecording(app);
  },
  'party-start': async (app) => {
    await app.open();
    await openPartySheet(app);
  },
  'party-invitation': async (app) => {
    await app.open();
    await app.phone((phone) => phone.openUrl('https://kelvaron.example/buddy/#ABCDEFGHJKLM'));
  },
  party: meetCompanion,
  'party-map': async (app) => {
    await meetCompanion(app);
    await app.page.getByTestId('buddy-close').click();
    // The system's question for the location has put the app behind for a moment.
    await app.phone((phone) => phone.setForeground(false));
    await app.phone((phone) => phone.setForeground(true));
  },
  'watch-link': async (app) => {
    await app.open();
    await app.page.getByTestId('tab-record').click();
    await app.page.getByTestId('record-watch').click();
    await app.page.getByTestId('watch-enable').click();
    await app.page.getByTestId('watch-share').waitFor();
  },
  friends: async (app) => {
    await openProfile(app);
    await app.page.getByTestId('profile-back').click();
    await app.page.getByTestId('my-Friends').click();
    await app.page.getByTestId('friends-name').fill('Yuki');
    await app.page.getByTestId('friends-generate').click();
    await app.page.getByTestId('friends-qr').waitFor();
  },
  logbook: openLogbook,
  season: async (app) => {
    await openLogbook(app);
    await app.page.getByTestId('open-season').click();
  },
  report: openReport,
  replay: async (app) => {
    await openReport(app);
    await app.page.getByTestId('tour-report-replay').click();
  },
  safety: openSafety,
  settings: openSettings,
  'guide-opening': async (app) => {
    await openTab(app, 'activities');
    await app.page.locator('[data-testid^=slot-]').first().click();
  },
  'guide-wish': async (app) => {
    await openTab(app, 'activities');
    await app.page.getByTestId('slot-wish').first().click();
  },
  messages: async (app) => {
    await openTab(app, 'my');
    await app.page.getByTestId('my-Chat').click();
  },
  powder: openPowder,
  'powder-resort': async (app) => {
    await openPowder(app);
    await app.page.getByTestId('powder-row-niseko').click();
  },
  'powder-offline': async (app) => {
    await app.world({ signal: false });
    await openPowder(app);
  },
  activities: (app) => openTab(app, 'activities'),
  'activities-guides': (app) => openSection(app, 'guides'),
  event: (app) => openEvent(app, 'yotei-first'),
  signup: async (app) => {
    await openEvent(app, 'yotei-first');
    await app.page.getByTestId('event-request').click();
    await app.page.getByTestId('signup-send').click();
  },
  request: async (app) => {
    await sendRequest(app);
    await app.page.getByTestId('signup-status').click();
  },
  'activities-requests': async (app) => {
    await sendRequest(app);
    await app.page.getByTestId('activity-back').click();
    await app.page.getByTestId('section-bookings').click();
  },
  my: (app) => openTab(app, 'my'),
  profile: openProfile,
  bookmarks: async (app) => {
    await openProfile(app);
    await app.page.getByTestId('tab-trips').click();
    await app.page.getByTestId('bookmark-course').first().click();
    await app.page.getByTestId('tab-my').click();
    await app.page.getByTestId('my-Bookmarks').click();
    await app.page.getByTestId('bookmarks-course').click();
  },
  'bookmarks-signed-out': (app) => openFromMy(app, 'Bookmarks'),
  memos: (app) => openFromMy(app, 'FieldMemos'),
  'memo-editor': async (app) => {
    await openFromMy(app, 'FieldMemos');
    await app.page.getByTestId('memo-new').click();
  },
  'map-memos': async (app) => {
    await openFromMy(app, 'FieldMemos');
    await app.page.getByTestId('memo-on-map').click();
  },
  'shared-tour': async (app) => {
    await openFromMy(app, 'PublicActivities');
    await app.page.getByTestId('tour-open').first().click();
  },
  'wipe-sheet': async (app) => {
    await openProfile(app);
    await app.page.getByTestId('delete-account').click();
  },
  gallery: (app) => app.openGallery(),
  'plan-export': async (app) => {
    await openPlan(app);
    await app.page.getByTestId('plan-tools').click();
    await app.page.getByTestId('plan-export-open').click();
    await app.page.getByTestId('todoke-guide').click();
  },
};

/** A tour that has gone on for an hour and a half. */
async function record(app: AppOnPhone): Promise<void> {
  await app.open();
  await startRecording(app);
  await travel(app, 90, [0, 1500], 640);
  await app.page.getByTestId('record-details').click();
}

async function openMountain(app: AppOnPhone): Promise<void> {
  await app.open();
  // Without the sunrise, which takes long where no graphics card helps.
  await app.phone((phone) => phone.setReduceMotion(true));
  const drawn = logged(app.page, MOUNTAIN_DRAWN);
  await app.page.getByTestId('map-view-3d').click();
  await drawn;
}

async function openTab(app: AppOnPhone, name: string): Promise<void> {
  await app.open();
  await app.page.getByTestId(`tab-${name}`).click();
}

async function meetCompanion(app: AppOnPhone): Promise<void> {
  await app.open();
  const code = await foundParty(app, 'Yuki');
  await shareFrom(app, 42.8268, 140.811);
  const { app: companion } = await secondPhone(browser, world.url);
  await companion.phone((phone, code) => phone.openUrl(`https://kelvaron.example/buddy/#${code}`), code);
  await acceptInvitation(companion, 'Haruka');
  await shareFrom(companion, 42.8283, 140.8125);
  await app.page.getByTestId('buddy-sheet').getByText('Haruka').waitFor();
  await app.page.getByTestId('buddy-meet-here').click();
}

async function openFromMy(app: AppOnPhone, route: string): Promise<void> {
  await openTab(app, 'my');
  await app.page.getByTestId(`my-${route}`).click();
}

/** A name of its own for each picture, since nobody may ask twice for the same event. */
async function sendRequest(app: AppOnPhone): Promise<void> {
  await openEvent(app, 'yotei-window');
  await app.page.getByTestId('event-request').click();
  await app.page.getByTestId('signup-date-d6').click();
  await fillIn(app, `Aki${Date.now()} Sato`);
  await app.page.getByTestId('signup-send').click();
}

async function openSection(app: AppOnPhone, name: string): Promise<void> {
  await openTab(app, 'activities');
  await app.page.getByTestId(`section-${name}`).click();
}

async function openPlan(app: AppOnPhone): Promise<void> {
  await openTab(app, 'trips');
  await app.page.getByTestId('trips-plan').click();
}

async function openSafety(app: AppOnPhone): Promise<void> {
  await openTab(app, 'record');
  await app.page.getByTestId('field-safety').click();
  await app.phone((phone) => phone.place({ coords: { latitude: 42.82682, longitude: 140.81155, accuracy: 12.1 } }));
  await app.page.getByTestId('sos-locate').click();
}

/** As somebody who has signed in. */
async function openProfile(app: AppOnPhone): Promise<void> {
  await openTab(app, 'my');
  await app.page.getByTestId('my-profile').click();
  await app.page.getByTestId('google-sign-in').click();
  await app.page.getByTestId('save-name').waitFor();
}

async function openPowder(app: AppOnPhone): Promise<void> {
  const now = '2027-01-15T09:00:00+09:00';
  await app.page.clock.install({ time: now });
  await app.world({ weather: 'storm', now });
  await openTab(app, 'my');
  await app.page.getByTestId('my-Settings').click();
  await app.page.getByTestId('settings-powder').click();
}

async function openSettings(app: AppOnPhone): Promise<void> {
  await app.open();
  await app.page.getByTestId('map-offline-status').click();
  await app.page.getByTestId('map-offline-detail').click();
}

const LOCALES = ['en-US', 'ja-JP', 'zh-TW', 'zh-CN'];
const TEXT_SCALES = [1, 1.5];
const FOLDER = 'shots';
/** Screens that are longer than the phone and are photographed whole. */
const HEIGHTS: Record<string, number> = {
  plan: 4600,
  'saved-plan': 3000,
  gallery: 4600,
  'memo-editor': 1300,
  'shared-tour': 1000,
  'plan-export': 3600,
  powder: 2200,
  'powder-resort': 1300,
  safety: 3600,
  settings: 4000,
  trips: 4200,
  party: 2700,
  friends: 2600,
  'watch-link': 1100,
  'party-start': 1700,
  activities: 4200,
  event: 1900,
  signup: 3400,
  request: 1500,
};
/** Long enough for what a screen loads from the sandbox to be drawn. */
const SETTLE_MS = 2500;
/** Ends a wait that is in vain. On a busy machine the mountain in 3D takes long. */
const LIMIT_MS = 240_000;

const wanted = process.argv.slice(2);
const names = Object.keys(SCREENS).filter((name) => wanted.length === 0 || wanted.includes(name));
if (names.length === 0) throw new Error(`no screen is named ${wanted.join(', ')}: there are ${Object.keys(SCREENS).join(', ')}`);

rmSync(FOLDER, { recursive: true, force: true });
mkdirSync(FOLDER);
await prepareTerrain();
const world = await startWorld();
const browser = await chromium.launch(BROWSER);

const heightOf = (name: string): number => HEIGHTS[name] ?? HANDSET.viewport.height;

async function photograph(name: string, locale: string, textScale: number): Promise<Buffer> {
  const context = await browser.newContext({ ...HANDSET, locale, deviceScaleFactor: 2 });
  context.setDefaultTimeout(LIMIT_MS);
  const page = await context.newPage();
  await SCREENS[name]!(new AppOnPhone(page, world.url));
  await page.evaluate((scale) => window.phone.setTextScale(scale), textScale);
  await page.setViewportSize({ width: HANDSET.viewport.width, height: heightOf(name) });
  await page.waitForTimeout(SETTLE_MS);
  const picture = await page.screenshot();
  await context.close();
  return picture;
}

/** One picture a screen: a column for each language, ordinary text above large text. */
for (const name of names) {
  await fetch(`${world.url}/~control`, { method: 'POST', body: '{"reset":true}' });
  const rows: Buffer[][] = [];
  for (const scale of TEXT_SCALES) rows.push(await Promise.all(LOCALES.map((locale) => photograph(name, locale, scale))));
  const { width } = HANDSET.viewport;
  const height = heightOf(name);
  const pictures = rows.flatMap((row, y) => row.map((input, x) => ({ input, left: x * (width * 2 + 24), top: y * (height * 2 + 24) })));
  await sharp({
    create: {
      width: LOCALES.length * (width * 2 + 24) - 24,
      height: TEXT_SCALES.length * (height * 2 + 24) - 24,
      channels: 3,
      background: '#888',
    },
  })
    .composite(pictures)
    .png()
    .toFile(`${FOLDER}/${name}.png`);
  console.log(`${FOLDER}/${name}.png`);
}

await browser.close();
process.exit(0);
