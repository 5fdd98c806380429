import { cleanup, render } from '@testing-library/react';
import { afterEach, expect, it, vi } from 'vitest';
import { makeGlobalArea } from '@/core/areas/areas';
import { langStore, resetCoreStoresForAccountDeletion, userAreasStore } from '@/core/stores';
import { AccessCard } from './AccessCard';

afterEach(() => {
  cleanup();
  vi.useRealTimers();
  resetCoreStoresForAccountDeletion();
});

/** The card's texts in their order. */
function shown(areaId: string, routeStart: { lon: number; lat: number } | null = null, noParkingFound = true): string[] {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.parse('2026-09-25T12:00:00+09:00') });
  langStore.set('en');
  const { container } = render(<AccessCard areaId={areaId} routeStart={routeStart} noParkingFound={noParkingFound} />);
  // Icons are letters of a font of their own.
  return [...container.querySelectorAll('[dir="auto"]')].map((text) => text.textContent ?? '').filter((text) => /[^\s\p{Co}]/u.test(text));
}

it('says what is not known of a peak that the user added', () => {
  const added = makeGlobalArea('My hill', 142.5, 43.3);
  userAreasStore.set([added]);
  expect(shown(added.id)).toEqual([
    'Getting to My hill',
    'confirmation date unknown',
    'No trailhead data on file yet',
    'No parking data on file yet',
    'Check today’s snow clearing before you drive',
    'No bus or road info on file yet',
    'Crowding: unknown (no public data)',
  ]);
  cleanup();
  expect(shown(added.id, null, false)).not.toContain('No parking data on file yet');
});

it('begins with the roads where the volcano can close them, and with the entry nearest to the route', () => {
  const tokachi = shown('tokachidake');
  expect(tokachi[2]).toContain('JMA Tokachidake volcano');
  cleanup();
  const annupuri = shown('annupuri', { lon: 140.6332, lat: 42.8645 });
  expect(annupuri.slice(1, 4)).toEqual(['2026-09-05 confirmed · 20 days ago', 'G6 Moiwa peak gate', 'Niseko resort ski patrols · 175 m']);
  expect(annupuri.filter((text) => / k?m$/.test(text))).toHaveLength(11);
});
