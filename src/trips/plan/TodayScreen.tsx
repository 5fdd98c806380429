import { type RouteProp, useIsFocused, useRoute } from '@react-navigation/native';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import type { Area } from '@/core/areas/areas';
import { WORDS } from '@/core/text/words';
import type { TripsRouteParams } from '@/ui/appNavigation';
import { Btn } from '@/ui/Btn';
import { useSelectedArea, useText } from '@/ui/hooks';
import { isSure } from '@/ui/isSure';
import { type MapRouteContext, readMapRouteContext } from '@/ui/routeContext';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { DRAFT } from './copy';
import { FrostedScroll } from './FrostedScroll';
import { PlanHeader } from './PlanHeader';
import { TodayAreaScreen } from './TodayAreaScreen';
import { type TripTimingHandle, useTripTiming } from './useTripTiming';

/** The plan of a day on the selected peak. Another peak, or a route handed over, begins with a screen of its own. */
export function TodayScreen() {
  const area = useSelectedArea();
  const handoff = readMapRouteContext(useRoute<RouteProp<TripsRouteParams, 'Today'>>().params, area.id);
  return <TodayDraftScreen key={`${area.id}:${handoff?.contextId ?? 'direct'}`} area={area} initialContext={handoff} />;
}

function TodayDraftScreen({ area, initialContext }: { area: Area; initialContext: MapRouteContext | null }) {
  const focused = useIsFocused();
  const timing = useTripTiming(area.id, initialContext);
  if (timing.value) return <TodayAreaScreen area={area} draft={timing.value} timing={timing} />;
  return (
    <FrostedScroll testID="today-screen" focused={focused} header={<PlanHeader />}>
      {timing.status === 'failed' ? <UnreadDraft {...timing} /> : <ActivityIndicator color={C.accent} style={styles.waiting} />}
    </FrostedScroll>
  );
}

function UnreadDraft({ retry, reset }: TripTimingHandle) {
  const say = useText();

  async function askAndReset() {
    if (await isSure({ title: say(DRAFT.reset), message: say(DRAFT.resetMessage), confirm: say(DRAFT.confirmReset) })) reset();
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
