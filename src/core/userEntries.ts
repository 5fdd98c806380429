import { type Area, makeGlobalArea } from './areas/areas';
import { todayInJapan } from './calendar';
import type { RoseGrid } from './rose';
import { bulletinSeenStore, dangerAsOfStore, dangerStore, roseAsOfStore, roseStore, userAreasStore } from './stores';

// What the user enters by hand. A danger level or a rose is stamped with the day in Japan. The day is stored first: nobody may
// see a new level with an old day.

/** 0 takes the level back. */
export function enterDanger(areaId: string, level: number): void {
  dangerAsOfStore.set(areaId, level > 0 ? todayInJapan() : null);
  dangerStore.set(areaId, level);
}

export function enterRose(areaId: string, rose: RoseGrid | null): void {
  roseAsOfStore.set(areaId, rose && todayInJapan());
  roseStore.set(areaId, rose);
}

export const markBulletinOpened = (areaId: string): void => bulletinSeenStore.set(areaId, todayInJapan());

/** Also answers the peak when one at the same place is in the list already, which then stays as it is. */
export function addPeak(name: string, lon: number, lat: number): Area {
  const added = makeGlobalArea(name, lon, lat);
  const areas = userAreasStore.get();
  if (!areas.some(({ id }) => id === added.id)) userAreasStore.set([...areas, added]);
  return added;
}

export const removePeak = (areaId: string): void => userAreasStore.set(userAreasStore.get().filter(({ id }) => id !== areaId));
