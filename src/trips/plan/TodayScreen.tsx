import { useRoute } from '@react-navigation/native';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { Area } from '@/core/areas/areas';
import { UI } from '@/core/text/ui';
import { WORDS } from '@/core/text/words';
import { type MapRouteContext, readMapRouteContext } from '@/map/routeContext';
import { dialogs } from '@/platform/dialogs';
import { TripsSegments } from '@/trips/TripsSegments';
import { Btn } from '@/ui/Btn';
import { useSelectedArea, useText } from '@/ui/hooks';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { DRAFT } from './copy';
import { TodayAreaScreen } from './TodayAreaScreen';
import { type TripTimingHandle, useTripTiming } from './useTripTiming';

/** The plan of a day on the selected peak. Another peak, or a route handed over, begins with a screen of its own. */
export function TodayScreen() {
  const area = useSelectedArea();
  const handoff = readMapRouteContext(useRoute().params, area.id);
  return <TodayDraftScreen key={`${area.id}:${handoff?.contextId ?? 'direct'}`} area={area} initialContext={handoff} />;
}

function TodayDraftScreen({ area, initialContext }: { area: Area; initialContext: MapRouteContext | null }) {
  const say = useText();
  const timing = useTripTiming(area.id, initialContext);
  if (timing.value) return <TodayAreaScreen area={area} draft={timing.value} timing={timing} />;
  return (
    <Page
      testID="today-screen"
      header={
        <>
          <ScreenHeader title={say(UI.todayTitle)} />
          <TripsSegments />
        </>
      }
    >
      {timing.status === 'failed' ? <UnreadDraft {...timing} /> : <ActivityIndicator color={C.accent} style={styles.waiting} />}
    </Page>
  );
}

function UnreadDraft({ retry, reset }: TripTimingHandle) {
  const say = useText();

  async function askAndReset() {
    const answer = await dialogs.ask({
      title: say(DRAFT.reset),
      message: say(DRAFT.resetMessage),
      buttons: [
        { id: 'cancel', label: say(WORDS.cancel), style: 'cancel' },
        { id: 'reset', label: say(DRAFT.confirmReset), style: 'destructive' },
      ],
    });
    if (answer === 'reset') reset();
  }

  return (
    <View style={styles.unread}>
      <Text style={[TYPE.body, styles.centred]}>{say(DRAFT.unread)}</Text>
      <Btn label={say(WORDS.retry)} onPress={retry} />
      <Btn kind="ghost" label={say(DRAFT.reset)} onPress={askAndReset} />
    </View>
  );
}

const styles = StyleSheet.create({
  waiting: { paddingVertical: 64 },
  unread: { gap: 12, paddingVertical: 48 },
  centred: { textAlign: 'center' },
});
