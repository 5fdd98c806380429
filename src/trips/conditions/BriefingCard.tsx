import { StyleSheet, Text, View } from 'react-native';
import { reasonOf } from '@/core/failure';
import { UI } from '@/core/text/ui';
import { analyzePlan } from '@/plan/briefing/analyzePlan';
import { planFactsFrom } from '@/plan/briefing/planFacts';
import type { TourPlan } from '@/plan/tourPlan';
import { Btn } from '@/ui/Btn';
import { Card, CardHead, Foot } from '@/ui/Card';
import { FieldError } from '@/ui/Field';
import { useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { NOTHING_TO_BRIEF_ON } from './copy';
import { useAnswer } from './useAnswer';

/** Has a language model sum the plan up. */
export function BriefingCard({ plan }: { plan: TourPlan }) {
  const say = useText();
  const lang = useLang();
  const { busy, answer, error, run } = useAnswer(madeOf(plan, lang), () => analyzePlan(planFactsFrom(plan, lang), lang));
  return (
    <Card>
      <CardHead icon="sparkles-outline" title={say(UI.aiTitle)} note={say(UI.aiNote)} />
      {plan.conditions.unavailable ? (
        <Text style={TYPE.body}>{say(plan.route ? UI.aiNeedsWx : NOTHING_TO_BRIEF_ON)}</Text>
      ) : (
        <Btn testID="briefing-run" icon="sparkles" label={say(answer ? UI.aiReanalyse : UI.aiAnalyse)} busy={busy} onPress={run} />
      )}
      {error !== null && <FieldError text={reasonOf(error)} />}
      {answer && (
        <View style={styles.answer}>
          {!answer.langOk && (
            <View style={styles.warn}>
              <Icon name="language-outline" size={16} color={C.warn} />
              <Text style={styles.warnText}>{say(UI.aiLangWarn)}</Text>
            </View>
          )}
          <Text accessibilityLiveRegion="polite" style={TYPE.body}>
            {answer.text}
          </Text>
          <Foot>{say(UI.aiDisc)}</Foot>
        </View>
      )}
    </Card>
  );
}

/** Everything that, once it is different, makes a summary one of another plan. */
const madeOf = ({ meta, route, window, reach, pace, danger, rose }: TourPlan, lang: string): string =>
  JSON.stringify([
    lang,
    meta.areaId.value,
    meta.date.value,
    meta.generatedAt,
    route?.name.value,
    window?.value.startH,
    reach?.value,
    pace.value.basis,
    danger.value,
    rose.value,
  ]);

const styles = StyleSheet.create({
  answer: { gap: 10, marginTop: 14 },
  warn: { flexDirection: 'row', gap: 8 },
  warnText: { ...TYPE.note, flex: 1, color: C.warn },
});
