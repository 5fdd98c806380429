import { useIsFocused } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import type { Track } from '@/recording/track/trackTypes';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { RECORD_COPY } from './copy';
import { LogbookSheet } from './logbook/LogbookSheet';
import { useLogbook } from './logbook/useLogbook';
import { Recorder } from './Recorder';
import type { PersonalRecord } from './tour/personalRecords';
import { TourViewer } from './tour/TourViewer';
import { exportGpx } from './tour/tourActions';

/** The recorder, and over it whatever the user looks at of the tours that are saved. */
export function RecordScreen() {
  const focused = useIsFocused();
  const reading = useLogbook(focused);
  const [showsLogbook, setShowsLogbook] = useState(false);
  const [viewed, setViewed] = useState<{ tour: Track; beaten?: readonly PersonalRecord[] } | null>(null);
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
      <TopRow tours={reading.logbook?.tours.length ?? 0} onLogbook={openLogbook} />
      {showsLogbook && <LogbookSheet reading={reading} onOpen={showStored} onClose={closeLogbook} />}
      {viewed && <TourViewer key={viewed.tour.id} {...viewed} onExport={exportGpx} onClose={() => setViewed(null)} />}
    </View>
  );
}

function TopRow({ tours, onLogbook }: { tours: number; onLogbook: () => void }) {
  const say = useText();
  const insets = useSafeAreaInsets();
  return (
    <View style={[styles.top, { top: insets.top + 10 }]}>
      <View style={styles.title}>
        <View style={styles.tick} />
        <Text accessibilityRole="header" style={TYPE.heading}>
          {say(RECORD_COPY.title)}
        </Text>
      </View>
      <PressScale
        accessibilityLabel={tours > 0 ? `${say(RECORD_COPY.logbook)} · ${tours}` : say(RECORD_COPY.logbook)}
        onPress={onLogbook}
        testID="record-logbook"
        style={styles.round}
      >
        <Icon name="albums-outline" size={24} color={C.ink} />
        {tours > 0 && (
          <View style={styles.badge}>
            <Text maxFontSizeMultiplier={1.2} style={styles.badgeText}>
              {tours}
            </Text>
          </View>
        )}
      </PressScale>
    </View>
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
    justifyContent: 'space-between',
    pointerEvents: 'box-none',
  },
  title: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 9,
    minHeight: 44,
    paddingHorizontal: 16,
    borderRadius: R.pill,
    backgroundColor: C.surfaceSolid,
  },
  tick: { width: 3, height: 16, borderRadius: 1.5, backgroundColor: C.accent },
  round: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center', borderRadius: R.pill, backgroundColor: C.surfaceSolid },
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
