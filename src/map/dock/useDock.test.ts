import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, it, vi } from 'vitest';
import { areaById } from '@/core/areas/areas';
import { useMapChoices } from '../layers/mapChoices';
import { useMapLayers } from '../layers/useMapLayers';
import { useDock } from './useDock';

vi.mock('@react-navigation/native', () => ({ useIsFocused: () => true }));

const area = areaById('tokachidake')!;

it('turns presses on the pills into what the map shows, one panel at a time', async () => {
  const { result } = renderHook(() => {
    const choices = useMapChoices();
    const layers = useMapLayers({ area, terrain: null, terrainFailed: false, choices });
    const dock = useDock({ area, hazardCount: 8, terrainLoaded: false, focused: true, choices, layers });
    return { choices, layers, dock };
  });
  await waitFor(() => expect(result.current.choices.ready).toBe(true));
  const ground = (press: (dock: ReturnType<typeof useDock>) => void) => {
    act(() => press(result.current.dock));
    return [result.current.layers.paint.mode, result.current.dock.panel];
  };

  expect(ground((dock) => dock.actions.winter())).toEqual(['winter', null]);
  expect(ground((dock) => dock.actions.return())).toEqual(['return', null]);
  expect(ground((dock) => dock.actions.powder())).toEqual(['powder', 'powder']);
  expect(ground((dock) => dock.switchView('2d'))).toEqual(['winter', null]);
  expect(ground((dock) => dock.switchView('3d'))).toEqual(['powder', 'powder']);
  expect(ground((dock) => dock.actions.hazards())).toEqual(['winter', 'hazards']);
  expect(ground((dock) => dock.closePanel())).toEqual(['winter', null]);
  expect(ground((dock) => dock.actions.winter())).toEqual(['photo', null]);
});
