import { useIsFocused } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useBuddy } from '@/party/partyStore';
import { BuddySheet } from '@/party/sheet/PartySheet';
import { WatchSheet } from '@/party/watch/WatchSheet';
import { useWatch } from '@/party/watch/watchStore';
import { useLogbook } from '@/recording/logbook/useLogbook';
import type { Track } from '@/recording/track/trackTypes';
import { useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { RECORD_COPY } from './copy';
import { LogbookSheet } from './logbook/LogbookSheet';
import { Recorder } from './Recorder';
import type { PersonalRecord } from './tour/personalRecords';
import { TourViewer } from './tour/TourViewer';
import { exportGpx } from './tour/tourActions';

/** The recorder, and over it the party, the guardian's link and whatever the user looks at of the tours that are saved. */
export function RecordScreen() {
  const focused = useIsFocused();
  const reading = useLogbook(focused);
  const [showsLogbook, setShowsLogbook] = useState(false);
  const [viewed, setViewed] = useState<{ tour: Track; beaten?: readonly PersonalRecord[] } | null>(null);
  const [sheet, setSheet] = useState<'party' | 'watch' | null>(null);
  const closeSheet = useCallback(() => setSheet(null), []);
  const { reload } = reading;

  const showSaved = useCallback((tour: Track, beaten: readonly PersonalRecord[]) => setViewed({ tour, beaten }), []);
  const showStored = useCallback((tour: Track) => {
    setShowsLogbook(false);
    setViewed({ tour });
  }, []);
  const closeLogbook = useCallback(() => setShowsLogbook(false), []);

  function openLogbook() {
    reload();
    setShowsLogbook(true);
  }

  return (
    <View style={styles.screen}>
      <Recorder focused={focused} onFinished={showSaved} onStored={reload} />
      <TopRow tours={reading.logbook?.tours.length ?? 0} onLogbook={openLogbook} onSheet={setSheet} />
      {showsLogbook && <LogbookSheet reading={reading} onOpen={showStored} onClose={closeLogbook} />}
      {viewed && <TourViewer key={viewed.tour.id} {...viewed} onExport={exportGpx} onClose={() => setViewed(null)} />}
      {sheet === 'party' && <BuddySheet onClose={closeSheet} />}
      {sheet === 'watch' && <WatchSheet onClose={closeSheet} />}
    </View>
  );
}

type TopRowProps = { tours: number; onLogbook: () => void; onSheet: (sheet: 'party' | 'watch') => void };

function TopRow({ tours, onLogbook, onSheet }: TopRowProps) {
  const say = useText();
  const insets = useSafeAreaInsets();
  const { status, members } = useBuddy();
  const joined = status === 'joined';
  return (
    <View style={[styles.top, { top: insets.top + 6 }]}>
      <View style={styles.title}>
        <View style={styles.tick} />
        <Text accessibilityRole="header" numberOfLines={1} maxFontSizeMultiplier={1.4} style={[TYPE.heading, styles.titleText]}>
          {say(RECORD_COPY.title)}
        </Text>
      </View>
      <TopButton
        icon="shield-checkmark-outline"
        label={say(RECORD_COPY.guarding)}
        on={useWatch().enabled}
        onPress={() => onSheet('watch')}
        testID="record-watch"
      />
      <TopButton
        icon="people-outline"
        label={say(RECORD_COPY.buddy)}
        count={joined ? members.length : 0}
        on={joined}
        onPress={() => onSheet('party')}
        testID="record-party"
      />
      <TopButton icon="albums-outline" label={say(RECORD_COPY.logbook)} count={tours} onPress={onLogbook} testID="record-logbook" />
    </View>
  );
}

type TopButtonProps = { icon: IconName; label: string; count?: number; on?: boolean; onPress: () => void; testID: string };

function TopButton({ icon, label, count = 0, on = false, onPress, testID }: TopButtonProps) {
  return (
    <PressScale
      accessibilityLabel={count > 0 ? `${label} · ${count}` : label}
      accessibilityState={{ selected: on }}
      onPress={onPress}
      testID={testID}
      style={[styles.round, on && styles.roundOn]}
    >
      <Icon name={icon} size={24} color={C.ink} />
      {count > 0 && (
        <View style={styles.badge}>
          <Text maxFontSizeMultiplier={1.2} style={styles.badgeText}>
            {count}
          </Text>
        </View>
      )}
    </PressScale>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: C.bg },
  top: {
    position: 'absolute',
    left: SPACE.side,
    right: SPACE.side,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    pointerEvents: 'box-none',
  },
  title: {
    flexShrink: 1,
    marginRight: 'auto',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 9,
    minHeight: 44,
    paddingHorizontal: 16,
    borderRadius: R.pill,
    backgroundColor: C.surfaceSolid,
  },
  titleText: { flexShrink: 1 },
  tick: { width: 3, height: 16, borderRadius: 1.5, backgroundColor: C.accent },
  round: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center', borderRadius: R.pill, backgroundColor: C.surfaceSolid },
  roundOn: { borderWidth: 1.5, borderColor: C.accent, backgroundColor: '#1d344a' },
  badge: {
    position: 'absolute',
    top: 0,
    right: 0,
    minWidth: 20,
    paddingHorizontal: 5,
    borderRadius: R.pill,
    backgroundColor: C.accentDeep,
  },
  badgeText: { textAlign: 'center', fontSize: 12, lineHeight: 20, fontWeight: '700', color: '#fff' },
});
