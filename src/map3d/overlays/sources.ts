import type { LocalizedText, Say } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import type { ResortOsmState } from '@/terrain/facilities';
import { REACH_VER } from '@/terrain/reach/reach';
import { SOURCES } from '../copy';
import type { SceneInputs } from '../sceneInputs';
import type { AtesGrid } from '../terrain/atesColours';

/** `k` names a kind of data, `v` says where it comes from. */
export type SourceRow = { k: string; v: string };

/** All that the picture may show data of. */
export type ShownSources = SceneInputs & {
  osmStatus: ResortOsmState['status'];
  ates: AtesGrid | null;
};

const imageryOf = ({ terrainMode }: ShownSources): LocalizedText | null =>
  terrainMode === 'photo' ? UI.attrPhoto : terrainMode === 'winter' ? UI.attrWinter : null;

const showsWeather = ({ clouds, cloudsHidden, wind, windVisible }: ShownSources): boolean =>
  (clouds !== null && !cloudsHidden) || (windVisible && wind !== null);

/** Whom the picture on show is owed to, in one line; empty when that is nobody. */
export const creditLine = (shown: ShownSources): string =>
  [
    shown.data.meta.attribution?.terrain,
    shown.osmStatus === 'ready' && '© OpenStreetMap',
    imageryOf(shown) && '© GSI',
    showsWeather(shown) && 'Open-Meteo',
  ]
    .filter(Boolean)
    .join(' · ');

const OSM_TEXT = { ready: UI.attrPistes, loading: UI.osmLoading, unavailable: UI.osmUnavailable };

export function sourceRows(shown: ShownSources, say: Say): SourceRow[] {
  const { data, osmStatus, terrainMode, ates, reach } = shown;
  const { attribution, pack } = data.meta;
  const rows: SourceRow[] = [];
  const add = (k: string, ...parts: (string | null | undefined | false)[]) => rows.push({ k, v: parts.filter(Boolean).join(' · ') });
  const imagery = imageryOf(shown);
  if (attribution)
    add(say(SOURCES.terrain), attribution.terrain, pack?.stampedAt && `${say(SOURCES.baked)} ${pack.stampedAt.slice(0, 10)}`);
  add('OSM', `${say(OSM_TEXT[osmStatus])} © OpenStreetMap`);
  if (imagery) add(say(SOURCES.imagery), say(imagery));
  if (showsWeather(shown)) add(say(SOURCES.weather), say(UI.attrWx));
  if (terrainMode === 'ates' && ates) add('ATES', `${ates.width}×${ates.height}`, pack?.files?.['ates.png']?.sha?.slice(0, 8));
  if (terrainMode === 'return' && reach) add(say(SOURCES.wayBack), `v${REACH_VER}.${reach.meta.v}`, reach.meta.model);
  return rows;
}
