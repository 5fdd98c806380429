import type { Area } from '@/core/areas/areas';
import type { AreaHazard } from '@/core/areas/hazards';
import { MapDock } from '../dock/MapDock';
import type { MapLayers } from '../layers/useMapLayers';
import { MapMemoPanel } from '../memos/MapMemoPanel';
import type { useMapMemos } from '../memos/useMapMemos';
import { HazardsPanel } from '../panels/HazardsPanel';
import { PowderPanel } from '../panels/PowderPanel';
import { WeatherPanel } from '../panels/WeatherPanel';
import { BottomChromeBand, type useBottomChrome } from './BottomChromeBand';
import { ChromeFade } from './ChromeFade';
import { MAP_DOCK_BOTTOM } from './chromeLayout';

/** Above the flat map's credits, which must stay readable. */
const PANEL_BOTTOM = { '2d': 36, '3d': 24 };

type BottomChromeProps = {
  area: Area;
  hazards: readonly AreaHazard[];
  map: MapLayers;
  memos: ReturnType<typeof useMapMemos>;
  /** The mountain is under the user's fingers. */
  moving: boolean;
  bands: Pick<ReturnType<typeof useBottomChrome>, 'onMeasure' | 'onRelease'>;
};

/** The dock, or the panel that took its place. */
export function BottomChrome({ area, hazards, map, memos, moving, bands }: BottomChromeProps) {
  const { forecast } = map;
  const panel = memos.isOn ? 'memos' : map.panel;

  function openMemos() {
    map.keepFlat();
    memos.open();
  }

  return (
    <BottomChromeBand key={panel} id={panel ?? 'dock'} inset={panel ? PANEL_BOTTOM[map.view] : MAP_DOCK_BOTTOM} {...bands}>
      {panel === null && (
        <ChromeFade away={moving}>
          <MapDock map={map} onMemos={openMemos} />
        </ChromeFade>
      )}
      {panel === 'memos' && <MapMemoPanel {...memos.panel} />}
      {panel === 'cloud' && forecast && (
        <WeatherPanel peak={area.name} forecast={forecast} weather={map.weather} in3d={map.in3d} tap={map.tap} />
      )}
      {panel === 'hazards' && <HazardsPanel hazards={hazards} {...map.hazardNotes} nowMs={map.nowMs} onClose={map.closePanel} />}
      {panel === 'powder' && <PowderPanel powder={map.powder} onClose={map.closePanel} />}
    </BottomChromeBand>
  );
}
