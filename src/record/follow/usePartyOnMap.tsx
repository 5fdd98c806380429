import { useEffect, useMemo, useState } from 'react';
import { circleFC } from '@/map/flat/fieldMapOverlays';
import { ARRIVE_M } from '@/party/arrivals';
import { buddy, setMeet } from '@/party/partyStore';
import { MEET_COLOUR, placeOf } from '@/party/presence';
import type { MapMarker, MapOverlay, MapPlace } from '@/platform/mapContract';
import { useQuality, useStoreInSight, useText } from '@/ui/hooks';
import { FOLLOW_COPY } from './copy';
import { BuddyMote, MeetPin } from './partyMarkers';

const TOLD_MS = 1800;

type PartyOnMap = {
  markers: readonly MapMarker[];
  /** Within it a member has arrived at the meeting point. */
  ring: MapOverlay;
  /** Undefined while there is no party that could meet. */
  onLongPress: ((at: MapPlace) => void) | undefined;
  /** The user has just set the meeting point. */
  justSet: boolean;
};

/** The other members and the meeting point. `focused` is the member that the user looks at. */
export function usePartyOnMap(focused: string | null, onFocus: (key: string, at: MapPlace) => void): PartyOnMap {
  const say = useText();
  const { status, members, meet } = useStoreInSight(buddy);
  const lively = useQuality() === 'ultra';
  const [justSet, setJustSet] = useState(false);

  useEffect(() => {
    if (!justSet) return;
    const told = setTimeout(() => setJustSet(false), TOLD_MS);
    return () => clearTimeout(told);
  }, [justSet]);

  const others = useMemo(
    () =>
      members.flatMap(({ key, presence, isSelf, color, staleness }): MapMarker[] => {
        const place = placeOf(presence);
        if (isSelf || staleness === 'gone' || !place) return [];
        const at: MapPlace = [place.lon, place.lat];
        const stale = staleness === 'stale';
        const element = (
          <BuddyMote
            name={presence.name || say(FOLLOW_COPY.nameless)}
            color={color}
            stale={stale}
            focused={key === focused}
            lively={lively && !stale}
            phase={phaseOf(key)}
            onPress={() => onFocus(key, at)}
          />
        );
        return [{ id: key, at, element }];
      }),
    [members, focused, onFocus, lively, say],
  );
  const point = useMemo((): MapMarker[] => {
    const element = <MeetPin label={say(FOLLOW_COPY.meet)} />;
    return meet ? [{ id: 'kv-meet', at: [meet.lon, meet.lat], anchor: 'bottom', element }] : [];
  }, [meet, say]);

  return {
    markers: useMemo(() => [...point, ...others], [point, others]),
    ring: useMemo(
      () => ({ id: 'kv-meet-ring', data: circleFC(meet?.lat ?? 0, meet?.lon ?? 0, meet ? ARRIVE_M : 0), layers: RING }),
      [meet],
    ),
    onLongPress:
      status === 'joined'
        ? ([lon, lat]) => {
            setMeet(lat, lon);
            setJustSet(true);
          }
        : undefined,
    justSet,
  };
}

function phaseOf(key: string): number {
  let phase = 0;
  for (let i = 0; i < key.length; i++) phase = (phase + key.charCodeAt(i) * 37) % 1000;
  return phase;
}

const RING: MapOverlay['layers'] = [
  { id: 'kv-meet-ring-fill', type: 'fill', paint: { 'fill-color': MEET_COLOUR, 'fill-opacity': 0.09 } },
  {
    id: 'kv-meet-ring-line',
    type: 'line',
    paint: { 'line-color': MEET_COLOUR, 'line-width': 1.5, 'line-opacity': 0.55, 'line-dasharray': [2, 2] },
  },
];
