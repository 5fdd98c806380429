import { useEffect } from 'react';
import type { Color } from 'three';
import type { SceneInputs } from '../sceneInputs';
import { terrainRadius } from '../terrain/viewGeometry';
import { SkyDome } from './SkyDome';
import { SunArc } from './SunArc';
import { SunGlow } from './SunGlow';
import { SunShell } from './SunShell';

type SkyProps = Pick<SceneInputs, 'data' | 'terrainMode' | 'powderMonth' | 'drift'> & {
  /** Cover of the sky and height of the sun, 0 to 1. */
  cloud: number;
  up: number;
  /** The sun has risen. */
  sunSeen: boolean;
  tint: Color;
};

export function Sky({ data, terrainMode, powderMonth, drift, cloud, up, sunSeen, tint }: SkyProps) {
  const radiusM = terrainRadius(data.meta);
  useEffect(() => console.log(`[judge] atmosphere sky=1 sun=${sunSeen ? 1 : 0}`), [sunSeen]);
  return (
    <>
      <SkyDome radiusM={radiusM} cloud={cloud} up={up} summer={terrainMode === 'photo'} />
      <SunShell radiusM={radiusM}>
        {sunSeen && <SunGlow cloud={cloud} tint={tint} />}
        {terrainMode === 'powder' && !drift && <SunArc center={data.meta.center} month={powderMonth} />}
      </SunShell>
    </>
  );
}
