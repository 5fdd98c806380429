import { Map as FlatMap, type GeoJSONSource, LngLatBounds, Marker } from 'maplibre-gl';
import type { News } from '../links';
import { browserLang, type Words, wordsFor } from './words';

const REFRESH_MS = 15_000;
const STALE_MS = 60_000;
/** A tour may go on past midnight; the one of the day before ended longer ago. */
const DAY_MS = 12 * 3_600_000;

const element = (id: string) => document.getElementById(id)!;
const lang = browserLang();
document.documentElement.lang = lang;

/** What the service last said, and when by this device's clock. */
let known: { news: News | null; atMs: number } | null = null;

async function refresh(): Promise<void> {
  // Nobody may read words that are hours old while the answer is on its way.
  if (known) tellKnown();
  const news = await askForNews().catch(() => undefined);
  if (news !== undefined) known = { news, atMs: Date.now() };
  tellKnown();
  if (news && news.points.length > 0) draw(dayOf(news.points));
}

function tellKnown(): void {
  // At home, too, the network fails: what is known stays, and grows old.
  const silentMs = known ? Date.now() - known.atMs : Number.POSITIVE_INFINITY;
  const grown = known?.news ? { ...known.news, nowMs: known.news.nowMs + silentMs } : null;
  tell(wordsFor(grown, silentMs > STALE_MS, lang));
}

async function askForNews(): Promise<News | null> {
  const body = JSON.stringify({ token: location.hash.slice(1) });
  const reply = await fetch('.', { method: 'POST', body, signal: AbortSignal.timeout(REFRESH_MS) });
  if (!reply.ok) throw new Error(`the service answered with status ${reply.status}`);
  return reply.json();
}

/** The last tour among them. */
function dayOf(points: News['points']): News['points'] {
  const sinceMs = points.at(-1)!.takenMs - DAY_MS;
  return points.filter(({ takenMs }) => takenMs > sinceMs);
}

function tell({ headline, explanation, facts, advice, position }: Words): void {
  document.title = headline;
  element('headline').textContent = headline;
  element('explanation').textContent = explanation;
  for (const id of ['facts', 'map']) element(id).hidden = position === '';
  for (const [name, [label, value]] of Object.entries(facts)) {
    element(`${name}-label`).textContent = label;
    element(name).textContent = value;
    element(name).parentElement!.hidden = value === '';
  }
  element('advice').textContent = advice;
  element('position').textContent = position;
}

let map: FlatMap | null = null;
let here: Marker | null = null;
/** Until the guardian looks elsewhere, the whole day stays in sight. */
let isMovedByHand = false;

function draw(points: News['points']): void {
  const track = points.map(({ lon, lat }): [number, number] => [lon, lat]);
  const last = track.at(-1)!;
  const line: GeoJSON.Feature = { type: 'Feature', properties: {}, geometry: { type: 'LineString', coordinates: track } };
  const bounds = track.reduce((box, at) => box.extend(at), new LngLatBounds(last, last));
  // The buttons are on the right.
  const view = { padding: { top: 50, right: 90, bottom: 50, left: 50 }, maxZoom: 15 };
  if (!map) {
    map = newMap(line, bounds, view);
    here = new Marker({ element: Object.assign(document.createElement('div'), { id: 'here' }) }).setLngLat(last).addTo(map);
    Object.assign(here.getElement().style, { position: 'absolute', top: 0, left: 0 });
    return;
  }
  map.getSource<GeoJSONSource>('track')?.setData(line);
  here?.setLngLat(last);
  if (!isMovedByHand) map.fitBounds(bounds, view);
}

function newMap(line: GeoJSON.Feature, bounds: LngLatBounds, fitBoundsOptions: object): FlatMap {
  const made = new FlatMap({
    container: 'map',
    bounds,
    fitBoundsOptions,
    attributionControl: false,
    dragRotate: false,
    style: {
      version: 8,
      sources: {
        paper: {
          type: 'raster',
          tiles: [`${location.origin}/~/cyberjapandata.gsi.go.jp/xyz/pale/{z}/{x}/{y}.png`],
          tileSize: 256,
          maxzoom: 18,
        },
        track: { type: 'geojson', data: line },
      },
      layers: [
        { id: 'paper', type: 'raster', source: 'paper' },
        { id: 'edge', type: 'line', source: 'track', layout: ROUNDED, paint: { 'line-color': '#fff', 'line-width': 8 } },
        { id: 'track', type: 'line', source: 'track', layout: ROUNDED, paint: { 'line-color': '#d23c2c', 'line-width': 4 } },
      ],
    },
  });
  made.touchZoomRotate.disableRotation();
  Object.assign(made.getCanvas().style, { position: 'absolute', inset: 0 });
  made.getCanvasContainer().style.touchAction = 'none';
  made.on('movestart', ({ originalEvent }) => {
    isMovedByHand ||= originalEvent !== undefined;
  });
  for (const [id, by] of [
    ['in', 1],
    ['out', -1],
  ] as const) {
    element(id).addEventListener('click', () => {
      isMovedByHand = true;
      made.easeTo({ zoom: made.getZoom() + by });
    });
  }
  return made;
}

const ROUNDED = { 'line-cap': 'round', 'line-join': 'round' } as const;

refresh();
setInterval(refresh, REFRESH_MS);
// A page that was out of sight may be hours old.
document.addEventListener('visibilitychange', refresh);
