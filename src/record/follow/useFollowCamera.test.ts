import { act, renderHook } from '@testing-library/react';
import { beforeEach, expect, it } from 'vitest';
import type { MapCommands, MapPlace } from '@/platform/mapContract';
import { useFollowCamera } from './useFollowCamera';

const HUT: MapPlace = [140.81, 42.83];
const RIDGE: MapPlace = [140.81, 42.832];
const SUMMIT: MapPlace = [140.81, 42.834];
const HARUKA: MapPlace = [140.812, 42.85];

let moves: [MapPlace, number | null][];
const map = { current: { ease: (at, zoom) => moves.push([at, zoom]), fit: () => {} } as MapCommands };
beforeEach(() => {
  moves = [];
});

function follow(from: MapPlace | null, partyShownAt?: number) {
  const { result, rerender } = renderHook(
    ({ at }) => useFollowCamera(map, at && { lon: at[0], lat: at[1], accM: 5, freshness: 'live' }, true, partyShownAt),
    { initialProps: { at: from } },
  );
  return { camera: () => result.current, walk: (at: MapPlace) => rerender({ at }) };
}

/** The renderer reports where the camera has come to. */
const arrive = (camera: ReturnType<typeof useFollowCamera>, zoom: number, byUser = false) =>
  act(() => camera.onMoved({ center: HUT, zoom, bounds: [0, 0, 1, 1] }, byUser));

it('looks at a companion until the user asks for their own position', () => {
  const { camera, walk } = follow(HUT);
  act(() => camera().watch('haruka', HARUKA));
  walk(RIDGE);
  expect([camera().watched, moves.at(-1)]).toEqual(['haruka', [HARUKA, null]]);

  act(() => camera().locate());
  expect([camera().watched, moves.at(-1)]).toEqual([null, [RIDGE, 15]]);
  arrive(camera(), 13.2);
  walk(SUMMIT);
  expect(moves.at(-1), 'a position on the way there does not stop the zoom').toEqual([SUMMIT, 15]);
  arrive(camera(), 15);
  walk(HUT);
  expect(moves.at(-1), 'later the zoom is the user’s').toEqual([HUT, null]);
});

it('keeps the party around the user until they look elsewhere', () => {
  const { camera, walk } = follow(HUT, 1);
  act(() => camera().showAll([HARUKA], { width: 200, height: 100 }));
  const [at, zoom] = moves.at(-1)!;
  expect(at).toEqual(HUT);
  expect(zoom).toBeLessThan(13);
  arrive(camera(), zoom!);
  walk(RIDGE);
  expect([camera().withParty, moves.at(-1)]).toEqual([true, [RIDGE, null]]);

  arrive(camera(), 16, true);
  expect([camera().withParty, camera().watched]).toEqual([false, null]);
});
