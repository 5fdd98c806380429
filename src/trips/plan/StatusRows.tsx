import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { UI } from '@/core/text/ui';
import { WORDS } from '@/core/text/words';
import { SAVED_PLANS } from '@/trips/savedPlans/copy';
import { SavedPlansSheet } from '@/trips/savedPlans/SavedPlansSheet';
import { Btn } from '@/ui/Btn';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { ROUTES_STATUS, SETUP } from './copy';
import { planDateSelection } from './planDates';
import type { DayPlan } from './useDayPlan';

/** What is still awaited, and what could not be had. */
export function StatusRows({ day, date }: { day: DayPlan; date: string }) {
  const say = useText();
  const { weather, peak, today, saved, heldBack, reload } = day;
  const [readsSaved, setReadsSaved] = useState(false);
  const { isToday, forecast } = planDateSelection(date, weather.days, today);
  const isKnown = Boolean(isToday ? weather.now : forecast);
  const isAwaited = (isToday ? weather.askedNow : weather.askedWindow) === 'waiting';
  const isUnmatched = heldBack && peak.published !== null;
  return (
    <>
      {!isKnown && !isAwaited && (
        <View style={styles.row}>
          {isToday && <Icon name="cloud-offline-outline" size={20} color={C.warn} />}
          <Text style={styles.text}>{say(isToday ? UI.wxUnavailable : UI.noForecast)}</Text>
          <Btn kind="ghost" label={say(WORDS.retry)} onPress={reload} />
          {saved && (
            <Btn kind="ghost" icon="bookmark" label={say(SAVED_PLANS.one)} onPress={() => setReadsSaved(true)} testID="saved-forecast" />
          )}
        </View>
      )}
      {saved && readsSaved && <SavedPlansSheet only={saved} onClose={() => setReadsSaved(false)} />}
      {!isKnown && isAwaited && <ActivityIndicator color={C.accent} />}
      {!peak.published && <Text style={TYPE.note}>{say(ROUTES_STATUS.checking)}</Text>}
      {(isUnmatched || peak.unavailable) && <ReloadRoutes day={day} />}
    </>
  );
}

export function ReloadRoutes({ day: { peak, missingRoute, reload } }: { day: DayPlan }) {
  const say = useText();
  return (
    <View style={styles.row}>
      {missingRoute !== null && (
        <Text style={styles.text}>
          {say(SETUP.route)} · {missingRoute}
        </Text>
      )}
      <Btn kind="ghost" icon="refresh" busy={peak.reading} label={say(ROUTES_STATUS.reload)} onPress={reload} />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10 },
  text: { ...TYPE.label, flex: 1, minWidth: 140 },
});
