import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { COMMUNITY_COPY } from '@/community/copy';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { MAP_DOCK_GAP, MAP_SURFACE } from '../chrome/chromeLayout';
import { cloudRestStrip } from '../layers/daySky';
import type { MapLayers } from '../layers/useMapLayers';
import { ATES_NOTE_TEXT, ATES_REASON_WORD, CLOUD_TL_BTN, COACH, TERRAIN_CHIP_WORD, TO_3D } from './copy';
import { Legend } from './Legend';
import { PILL_ROW, Pill } from './Pill';
import { SkyStrip } from './SkyStrip';
import { type MapSeat, pillWord, type SeatNote, seatReasonAction, seatReasonText } from './seats';

/** Everything that the map can show is one press away from here. Above the pills stands what they now have the map show. */
export function MapDock({ map, onMemos }: { map: MapLayers; onMemos: () => void }) {
  const say = useText();
  const { legend, note, unfolded, rows, tap } = map;
  return (
    <View pointerEvents="box-none" style={styles.dock}>
      {note ? (
        <NoteLine note={note} onTo3d={() => map.pill(() => map.switchView('3d'), 'view:note')} />
      ) : legend ? (
        <Legend key={legend} kind={legend} map={map} />
      ) : (
        <SkyStrip strip={cloudRestStrip(map.forecast, map.wx, map.nowMs)} onPress={() => tap(() => map.openWeather('cloud'), 'strip')} />
      )}
      {unfolded === 'more' && (
        <PillRow testID="map-more-row" seats={rows.more} map={map}>
          <Pill testID="map-memos" icon="document-text-outline" label={say(COMMUNITY_COPY.memos)} onPress={() => tap(onMemos, 'memos')} />
        </PillRow>
      )}
      {unfolded === 'colours' && <ColourChips map={map} />}
      {map.coachShown && <CoachLine map={map} />}
      <PillRow testID="map-main-row" seats={rows.main} map={map} />
    </View>
  );
}

type PillRowProps = { seats: readonly MapSeat[]; map: MapLayers; testID: string; children?: ReactNode };

function PillRow({ seats, map, testID, children }: PillRowProps) {
  return (
    <View testID={testID} pointerEvents="box-none" style={PILL_ROW}>
      {seats.map((seat) => (
        <SeatPill key={seat.id} seat={seat} map={map} />
      ))}
      {children}
    </View>
  );
}

/** A second press on these takes the first back. */
const SWITCHES: readonly string[] = ['return', 'powder', 'winter', 'plain'];

function SeatPill({ seat: { id, press, available }, map }: { seat: MapSeat; map: MapLayers }) {
  const say = useText();
  const take = SWITCHES.includes(id) ? map.pill : map.tap;
  const word = say(pillWord(id, map.paint.reading));
  const expanded = id === 'more' ? map.unfolded === 'more' : id === 'terrain' ? map.unfolded === 'colours' : undefined;
  const suffix = id === 'more' ? (expanded ? ' −' : ' +') : id === 'hazards' && available ? ` ${map.hazardCount}` : '';
  return (
    <Pill
      testID={`map-pill-${id}`}
      label={word + suffix}
      spoken={id === 'more' ? word : undefined}
      on={map.isOn[id]}
      greyed={!available}
      warns={id === 'hazards' && available}
      expanded={expanded}
      narrow={id === 'terrain'}
      onPress={() => take(map.act[id], press)}
      onLayout={id === 'powder' ? map.onPowderPill : undefined}
    />
  );
}

/** Why the greyed pill just pressed cannot act, and what would help. */
function NoteLine({ note, onTo3d }: { note: SeatNote; onTo3d: () => void }) {
  const say = useText();
  return (
    <View testID="map-seat-note" style={styles.note}>
      <Information text={say(seatReasonText(note))} />
      {seatReasonAction(note.reason) && <Pill testID="map-seat-note-3d" label={say(TO_3D)} on selected={false} onPress={onTo3d} />}
    </View>
  );
}

const Information = ({ text }: { text: string }) => (
  <View style={styles.information}>
    <Icon name="information-circle-outline" size={17} color={C.ink} />
    <Text accessibilityLiveRegion="polite" style={[TYPE.note, styles.noteText]}>
      {text}
    </Text>
  </View>
);

function ColourChips({ map }: { map: MapLayers }) {
  const say = useText();
  const note = map.chips.find((chip) => chip.note)?.note;
  return (
    <>
      <View testID="map-terrain-chips" pointerEvents="box-none" style={PILL_ROW}>
        {map.chips.map(({ id, selected, enabled, reason }) => (
          <Pill
            key={id}
            testID={`map-terrain-${id}`}
            label={[say(TERRAIN_CHIP_WORD[id]), ...(reason ? [say(ATES_REASON_WORD[reason])] : [])].join(' · ')}
            on={selected}
            disabled={!enabled}
            onPress={() => map.pill(() => map.chooseColour(id), `terrain:${id}`)}
          />
        ))}
      </View>
      {note && (
        <View testID="map-terrain-note" style={styles.note}>
          <Information text={say(ATES_NOTE_TEXT[note])} />
        </View>
      )}
    </>
  );
}

/** Shown until the first press on any control here. */
function CoachLine({ map }: { map: MapLayers }) {
  const say = useText();
  return (
    <View testID="map-coach" style={styles.coach}>
      <PressScale onPress={() => map.tap(() => map.openWeather('cloud'), 'coach')} style={styles.coachText}>
        <Text style={[TYPE.note, styles.accent]}>{say(COACH.tryIt, say(CLOUD_TL_BTN))}</Text>
      </PressScale>
      <PressScale accessibilityLabel={say(COACH.dismiss)} onPress={map.endCoach} style={styles.coachClose}>
        <Icon name="close" size={17} />
      </PressScale>
    </View>
  );
}

const styles = StyleSheet.create({
  dock: { alignItems: 'center', gap: MAP_DOCK_GAP },
  note: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
    width: '100%',
    minHeight: 44,
    maxWidth: 440,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: R.md,
    ...MAP_SURFACE,
  },
  information: { flexGrow: 1, flexShrink: 1, flexBasis: 190, flexDirection: 'row', alignItems: 'center', gap: 8 },
  noteText: { flexShrink: 1, color: C.ink },
  coach: { flexDirection: 'row', alignItems: 'center', borderRadius: R.pill, ...MAP_SURFACE, borderColor: C.accent },
  coachText: { justifyContent: 'center', minHeight: 44, paddingLeft: 14 },
  accent: { fontWeight: '700', color: C.accent },
  coachClose: { alignItems: 'center', justifyContent: 'center', width: 44, height: 44 },
});
