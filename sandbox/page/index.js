// The controls beside the phone. They reach the app through `window.phone` of its frame, and the world through /~control.
const element = (id) => document.getElementById(id);
const frame = element('app');
const app = () => frame.contentWindow;

async function changeWorld(switches) {
  const reply = await fetch('/~control', { method: 'POST', body: JSON.stringify(switches) });
  return reply.json();
}

function showWorld({ signal, weather }) {
  element('signal').checked = signal;
  element('weather').value = weather;
}
fetch('/~control').then(async (reply) => showWorld(await reply.json()));

element('signal').addEventListener('change', ({ target }) => changeWorld({ signal: target.checked }));
element('weather').addEventListener('change', async ({ target }) => {
  await changeWorld({ weather: target.value });
  // The app keeps a forecast for a quarter of an hour, and looks for a newer one when it comes to the front.
  if (!walking) app().moveClockAhead(16 * 60_000);
  followPhoneClock();
  app().phone?.setForeground(false);
  app().phone?.setForeground(true);
});

element('back').addEventListener('click', () => app().phone?.pressBack());
element('kill').addEventListener('click', () => app().location.reload());
element('more').addEventListener('click', ({ target }) => {
  target.setAttribute('aria-expanded', document.body.classList.toggle('open'));
});
element('renew').addEventListener('click', async () => {
  endTour();
  // The app must be gone before its storage can go.
  frame.src = 'about:blank';
  await new Promise((resolve) => frame.addEventListener('load', resolve, { once: true }));
  for (const { name } of await indexedDB.databases()) indexedDB.deleteDatabase(name);
  sessionStorage.clear();
  localStorage.clear();
  showWorld(await changeWorld({ reset: true }));
  frame.src = '/app';
});

// Under its other name this machine is another phone to the browser, with a storage of its own, in the same world.
const secondPhone = new URL(location.href);
secondPhone.hostname = location.hostname === 'localhost' ? '127.0.0.1' : 'localhost';
element('second').href = secondPhone.href;

/** The weather is that of the phone's time, which an earlier tour may have moved ahead. */
function followPhoneClock() {
  const now = app().Date.now();
  if (now - Date.now() > 60_000) changeWorld({ now: new Date(now).toISOString() });
}
frame.addEventListener('load', followPhoneClock);

/** From May to October there is no snow to try the app on. */
const nowOnPhone = () => new Date(app().Date.now());
frame.addEventListener('load', () => {
  const month = nowOnPhone().getMonth();
  element('winter').hidden = month < 4 || month > 9;
});
element('winter').addEventListener('click', () => {
  const january = new Date(nowOnPhone().getFullYear() + 1, 0, 15, 9);
  app().moveClockAhead(january - nowOnPhone());
  app().location.reload();
});

// A tour: every tick lets some time pass on the phone and hands it the positions of that time.
const TICK_MS = 250;
const TICK_LASTS_S = 50;
const INTRODUCTION = element('progress').textContent;
/** The tour that is under way or interrupted, and how much of it has passed. */
let tour = null;
let walking = null;

async function chosenPeak() {
  const state = await app().phone?.keyValue.get('kelvaron.state.v1');
  return JSON.parse(state ?? '{}').area || 'yotei';
}

async function startWalking() {
  const peak = await chosenPeak();
  if (tour?.peak !== peak) {
    const reply = await fetch(`/~tour?peak=${encodeURIComponent(peak)}`);
    if (!reply.ok) return endTour('There is no slope to ski near the chosen place. Choose another mountain on the map.');
    tour = { peak, fixes: await reply.json(), passedS: 0 };
  }
  const startedAt = app().Date.now() - tour.passedS * 1000;
  element('walk').textContent = 'Stop walking';
  walking = setInterval(() => walk(startedAt), TICK_MS);
}

function walk(startedAt) {
  const { phone, moveClockAhead, Date: PhoneDate } = app();
  // While the app is being restarted the phone waits.
  if (!phone) return;
  const fromS = tour.passedS;
  tour.passedS += TICK_LASTS_S;
  moveClockAhead(Math.max(0, startedAt + tour.passedS * 1000 - PhoneDate.now()));
  const now = tour.fixes.filter(({ afterS }) => afterS >= fromS && afterS < tour.passedS);
  phone.walk(now.map(({ afterS, ...coords }) => ({ coords: { accuracy: 6, ...coords }, timestamp: startedAt + afterS * 1000 })));
  if (tour.passedS % 1000 === 0) followPhoneClock();
  if (now.length === 0) return endTour('Back at the car.');
  const hours = Math.floor(tour.passedS / 3600);
  const minutes = String(Math.floor((tour.passedS % 3600) / 60)).padStart(2, '0');
  element('progress').textContent = `${hours}:${minutes} h on the way, at ${Math.round(now[0].altitude)} m`;
}

function stopWalking() {
  clearInterval(walking);
  walking = null;
  element('walk').textContent = 'Walk on';
}

function endTour(message = INTRODUCTION) {
  stopWalking();
  tour = null;
  element('walk').textContent = 'Walk a tour';
  element('progress').textContent = message;
}
element('walk').addEventListener('click', async ({ target }) => {
  if (walking) return stopWalking();
  target.disabled = true;
  await startWalking().finally(() => {
    target.disabled = false;
  });
});

/** What the phone shows outside the app: its dialler, notices, and the lasting one of each background task. */
function showNotices() {
  const { notices = [], runningTasks = {}, opened = [] } = app().phone ?? {};
  const lasting = Object.entries(runningTasks).map(([id, { notice }]) => ({ id, actions: [], ...notice }));
  const [, number] = /^tel:(.+)/.exec(opened.at(-1)) ?? [];
  const dialler = number ? [{ title: 'Phone', body: `The dialler is open with ${number}. Nobody is called from here.`, actions: [] }] : [];
  const shown = [...dialler, ...lasting, ...notices];
  const box = element('notices');
  const key = JSON.stringify(shown);
  if (box.dataset.shown === key) return;
  box.dataset.shown = key;
  box.replaceChildren(...shown.map(noticeCard));
}

function noticeCard({ id, title, body, actions }) {
  const card = document.createElement('div');
  card.className = 'notice';
  const heading = document.createElement('b');
  heading.textContent = title;
  card.append(heading, body);
  for (const action of actions) {
    const button = document.createElement('button');
    button.textContent = action.title;
    button.addEventListener('click', () => app().phone.respond(id, action.id));
    card.append(document.createElement('br'), button);
  }
  return card;
}
setInterval(showNotices, 500);
