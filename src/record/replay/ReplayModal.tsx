import { useEffect, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ORIGIN } from '@/backend/settings';
import type { Lang } from '@/core/text/text';
import { WORDS } from '@/core/text/words';
import { WebView } from '@/platform/webView';
import { TOUR_REPORT_COPY } from '@/record/tour/copy';
import type { Track } from '@/recording/track/trackTypes';
import { Btn } from '@/ui/Btn';
import { ClosableModal } from '@/ui/ClosableModal';
import { useStore, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { REPLAY_COPY, REPLAY_HANDSHAKE_COPY } from './copy';
import { replayUrl } from './replayHandshake';
import { ReplaySession } from './replaySession';

type ReplayModalProps = { track: Track; lang: Lang; onClose: () => void; onExport: () => void };

/** Replays a track on the terrain, on a page of the web origin. */
export function ReplayModal({ track, lang, onClose, onExport }: ReplayModalProps) {
  const say = useText();
  const insets = useSafeAreaInsets();
  const [session] = useState(() => new ReplaySession(track));
  useEffect(() => session.open(), [session]);
  const { phase, attempt } = useStore(session.handshake);
  const filmBusy = useStore(session.filmBusy);
  const events = useMemo(() => session.eventsOf(attempt), [session, attempt]);
  const closeLabel = say(WORDS.close);

  return (
    <ClosableModal name={say(TOUR_REPORT_COPY.replay)} animationType="slide" onClose={onClose}>
      <View style={styles.screen} testID={`replay-${phase}`}>
        {phase === 'unavailable' ? (
          <Unavailable onRetry={() => session.retry()} onExport={onExport} />
        ) : (
          <View style={[styles.page, { paddingTop: insets.top, paddingBottom: insets.bottom }]}>
            <WebView key={attempt} ref={session.page} url={replayUrl(ORIGIN, lang)} {...events} />
          </View>
        )}
        {phase === 'waiting' && (
          <View style={[StyleSheet.absoluteFill, styles.cover]}>
            <ActivityIndicator size="large" color={C.accent} />
            <Text style={TYPE.body}>{say(REPLAY_COPY.loading)}</Text>
          </View>
        )}
        {filmBusy && (
          <View style={[styles.banner, { top: insets.top + 70 }]}>
            <ActivityIndicator size="small" color={C.accent} />
            <Text accessibilityLiveRegion="polite" style={TYPE.label}>
              {say(REPLAY_COPY.preparingFilm)}
            </Text>
          </View>
        )}
        <PressScale
          onPress={onClose}
          accessibilityLabel={closeLabel}
          testID="replay-close"
          style={[styles.close, { top: insets.top + 12 }]}
        >
          <Icon name="close" size={18} color={C.ink} />
          <Text style={styles.closeText}>{closeLabel}</Text>
        </PressScale>
      </View>
    </ClosableModal>
  );
}

function Unavailable({ onRetry, onExport }: { onRetry: () => void; onExport: () => void }) {
  const say = useText();
  return (
    <View style={styles.unavailable}>
      <Icon name="cloud-offline-outline" size={40} color={C.warn} />
      <Text accessibilityRole="header" style={[TYPE.heading, styles.centred]}>
        {say(REPLAY_HANDSHAKE_COPY.unavailable)}
      </Text>
      <View style={styles.choices}>
        <Btn icon="refresh" label={say(REPLAY_HANDSHAKE_COPY.retry)} onPress={onRetry} testID="replay-retry" />
        <Btn
          kind="ghost"
          icon="download-outline"
          label={say(REPLAY_HANDSHAKE_COPY.exportInstead)}
          onPress={onExport}
          testID="replay-export"
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: C.bg },
  page: { flex: 1 },
  cover: { alignItems: 'center', justifyContent: 'center', gap: 16, backgroundColor: C.bg },
  banner: {
    position: 'absolute',
    alignSelf: 'center',
    maxWidth: '90%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingVertical: 10,
    paddingHorizontal: 16,
    borderRadius: R.pill,
    backgroundColor: C.surfaceSolid,
    pointerEvents: 'none',
  },
  close: {
    position: 'absolute',
    right: 14,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 46,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderColor: C.edgeStrong,
    borderRadius: R.pill,
    backgroundColor: C.surfaceSolid,
  },
  closeText: { fontSize: 15, lineHeight: 20, fontWeight: '700', color: C.ink },
  unavailable: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 28 },
  centred: { textAlign: 'center' },
  choices: { alignSelf: 'stretch', gap: 12, marginTop: 8 },
});
