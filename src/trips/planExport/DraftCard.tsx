import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { UI } from '@/core/text/ui';
import { planToTodoke } from '@/plan/exports/climbingPlan';
import { exportTodoke } from '@/plan/exports/planExports';
import type { TourPlan } from '@/plan/tourPlan';
import { copyText } from '@/platform/clipboard';
import { Btn } from '@/ui/Btn';
import { Card, CardHead, Foot, SectionLabel } from '@/ui/Card';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { ListRow } from '@/ui/ListRow';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { PLAN_EXPORT_COPY } from './copy';
import { Outcome } from './Outcome';
import type { Exporter } from './useExport';

/** What a climbing plan is, and its draft to take along. */
export function DraftCard({ plan, revision, exporter }: { plan: TourPlan; revision: string; exporter: Exporter }) {
  const say = useText();
  const [explains, setExplains] = useState(false);
  return (
    <Card>
      <CardHead icon="document-text-outline" title={say(UI.todokeTitle)} note={say(UI.todokeExplainWhat)} />
      <ListRow
        first
        icon="information-circle-outline"
        label={say(explains ? UI.todokeGuideClose : UI.todokeGuideOpen)}
        right={<Icon name={explains ? 'chevron-up' : 'chevron-down'} size={15} color={C.faint} />}
        onPress={() => setExplains(!explains)}
        testID="todoke-guide"
      />
      {explains && (
        <>
          <Text style={TYPE.body}>{say(UI.todokeExplainWhy)}</Text>
          <SectionLabel>{say(UI.todokeHowTitle)}</SectionLabel>
          <ListRow first multiline icon="business-outline" label={say(UI.todokeExplainHowPolice)} />
          <ListRow multiline icon="compass-outline" label={say(UI.todokeExplainHowCompass)} />
          <ListRow multiline icon="mail-outline" label={say(UI.todokeExplainHowPostBox)} />
          <Foot>{say(UI.todokeDraftLanguage)}</Foot>
          <Foot>{say(UI.todokeMissingFields)}</Foot>
        </>
      )}
      <Foot>{say(UI.todokeNeverFiles)}</Foot>
      <SectionLabel>{say(UI.todokeCopyStepTitle)}</SectionLabel>
      <View style={styles.actions}>
        <CopyDraft key={revision} plan={plan} />
        <Btn
          kind="ghost"
          icon="share-outline"
          label={say(UI.todokeShareDraft)}
          busy={exporter.busy === 'todoke'}
          onPress={() => exporter.run('todoke', () => exportTodoke(plan))}
          testID="todoke-share"
        />
        {exporter.failed === 'todoke' && <Outcome text={say(PLAN_EXPORT_COPY.failed)} failed />}
      </View>
    </Card>
  );
}
/** Made anew for another draft: what was copied then is not this one. */
function CopyDraft({ plan }: { plan: TourPlan }) {
  const say = useText();
  const [outcome, setOutcome] = useState<'copied' | 'failed' | null>(null);

  async function copy() {
    try {
      await copyText(planToTodoke(plan));
      setOutcome('copied');
    } catch {
      setOutcome('failed');
    }
  }
  return (
    <>
      <Btn icon="copy-outline" label={say(UI.todokeCopy)} onPress={copy} testID="todoke-copy" />
      {outcome === 'copied' && <Outcome text={say(UI.todokeCopied)} />}
      {outcome === 'failed' && <Outcome text={say(UI.todokeCopyFailed)} failed />}
    </>
  );
}

const styles = StyleSheet.create({ actions: { gap: 12, marginTop: 10 } });
