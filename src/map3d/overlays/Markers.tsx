import type { AreaHazard } from '@/core/areas/hazards';
import { parkingFromOsm, type ResortOsm } from '@/core/areas/places';
import type { TerrainMeta } from '@/terrain/terrainMeta';
import { type GroundHeight, projectLonLat } from '../terrain/terrainFrame';
import { GroundRing } from './GroundRing';
import { isNearTerrain } from './KnownLines';
import { SymbolGroup } from './SymbolGroup';

const MOST_PARKINGS = 8;
/** A smaller zone is a place. */
const LEAST_RING_M = 40;

type Ground = { meta: TerrainMeta; groundAt: GroundHeight };

/** Blue signs at the car parks nearest to the peak. */
export function ParkingMarkers({ meta, groundAt, osm }: Ground & { osm: ResortOsm | null }) {
  return parkingFromOsm(osm, meta.center, MOST_PARKINGS).map(({ lon, lat }) => {
    const { x, z, u, v } = projectLonLat(lon, lat, meta);
    if (Math.min(u, v) < 0 || Math.max(u, v) > 1) return null;
    return (
      <SymbolGroup key={`${lon} ${lat}`} at={{ x, y: groundAt(x, z), z }}>
        <mesh position={[0, 55, 0]}>
          <cylinderGeometry args={[4, 4, 110, 6]} />
          <meshBasicMaterial color="#2da3ff" toneMapped={false} />
        </mesh>
        <mesh position={[0, 125, 0]}>
          <boxGeometry args={[64, 46, 8]} />
          <meshBasicMaterial color="#1565c0" toneMapped={false} />
        </mesh>
      </SymbolGroup>
    );
  });
}

/** Red poles with a white ball at the craters and vents of a volcano, and the edge of the zone around each. */
export function HazardMarkers({ meta, groundAt, hazards }: Ground & { hazards: readonly AreaHazard[] }) {
  return hazards.map(({ lon, lat, radiusM, name }) => {
    const at = projectLonLat(lon, lat, meta);
    if (!isNearTerrain(at)) return null;
    const { x, z } = at;
    return (
      <group key={name}>
        {radiusM > LEAST_RING_M && (
          <GroundRing x={x} z={z} innerM={0.92 * radiusM} outerM={radiusM} liftM={8} groundAt={groundAt} color="#ff3b30" opacity={0.32} />
        )}
        <SymbolGroup at={{ x, y: groundAt(x, z), z }}>
          <mesh position={[0, 90, 0]}>
            <cylinderGeometry args={[5, 5, 180, 8]} />
            <meshBasicMaterial color="#ff2d2d" toneMapped={false} />
          </mesh>
          <mesh position={[0, 190, 0]}>
            <sphereGeometry args={[58, 18, 18]} />
            <meshBasicMaterial color="#ffffff" toneMapped={false} />
          </mesh>
        </SymbolGroup>
      </group>
    );
  });
}
