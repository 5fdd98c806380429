import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { AreaSource } from '@/core/areas/areas';
import { DANGER } from '@/core/ratings';
import { T4 } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import type { DivergedFigure, HumanDecisionKind } from '@/plan/tourPlan';
import { CaveatNote } from '@/ui/FreshnessNote';
import { useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { AgreementChip } from './AgreementChip';
import { DECISION_TEXT, DECISION_TEXT_NO_BULLETIN } from './decisionCopy';
import { MaterialLinks } from './MaterialLink';
import { Row } from './parts';
import type { ShownDecision } from './shownPlan';

const TITLE = T4('雪崩危険度', 'Avalanche danger', '雪崩危險度', '雪崩危险度');

const ICONS: Readonly<Record<HumanDecisionKind, IconName>> = {
  'danger-unset': 'person-outline',
  'danger-stale': 'person-outline',
  'rose-unset': 'person-outline',
  'rose-stale': 'person-outline',
  'model-diverge': 'git-compare-outline',
  'day-choice': 'calendar-outline',
  'pace-choice': 'speedometer-outline',
  'history-meaning': 'time-outline',
  'sun-meaning': 'sunny-outline',
  'access-unknown': 'car-outline',
  'final-go-no-go': 'person-outline',
  'change-meaning': 'swap-vertical-outline',
};

const DIVERGE_LABEL: Readonly<Record<DivergedFigure['key'], ReturnType<typeof T4>>> = {
  snow: T4('降雪', 'Snow', '降雪', '降雪'),
  temp: T4('気温', 'Temp', '氣溫', '气温'),
  wind: T4('風', 'Wind', '風', '风'),
};

type DangerBlockProps = {
  /** 0 is not set. */
  level: number;
  sources: readonly AreaSource[];
  decisions: readonly ShownDecision[];
};

/** The danger level that the user entered, and everything that only a person can decide. */
export const DangerBlock = memo(function DangerBlock({ level: entered, sources, decisions }: DangerBlockProps) {
  const say = useText();
  const covered = sources.some(({ kind }) => kind === 'bulletin');
  const level = DANGER[entered];
  return (
    <Row title={say(TITLE)} tier="human">
      {!covered && <CaveatNote icon="document-text-outline" text={say(UI.bulletinUnavailable)} />}
      {level && (
        <Text style={styles.level}>
          {!covered && `${say(UI.dangerTitleNoBulletin)}: `}
          {level.key} · {say(level.label)}
        </Text>
      )}
      {withNewSources(decisions, sources).map((decision) => (
        <DecisionBlock key={decision.kind} d={decision} bulletinAvailable={covered} />
      ))}
    </Row>
  );
});

/** Each source stands below the first decision that it serves. A bulletin that is not the plan's own is left out. */
function withNewSources(decisions: readonly ShownDecision[], ofPlan: readonly AreaSource[]): ShownDecision[] {
  const bulletins = new Set(ofPlan.filter(({ kind }) => kind === 'bulletin').map(({ url }) => url));
  const seen = new Set<string>();
  return decisions.map((decision) => {
    const material = (decision.material ?? []).filter(({ kind, url }) => {
      const isNew = !seen.has(url) && (kind !== 'bulletin' || bulletins.has(url));
      if (isNew) seen.add(url);
      return isNew;
    });
    return { ...decision, material };
  });
}

function DecisionBlock({ d: { kind, diverged = [], material }, bulletinAvailable }: { d: ShownDecision; bulletinAvailable: boolean }) {
  const say = useText();
  const text = (bulletinAvailable ? undefined : DECISION_TEXT_NO_BULLETIN[kind]) ?? DECISION_TEXT[kind];
  // A plan may come from a version that knew more kinds.
  if (!text) return null;
  return (
    <View style={styles.decision}>
      <View style={styles.head}>
        <Icon name={ICONS[kind]} size={16} color={C.warn} style={styles.icon} />
        <Text style={styles.text}>{say(text)}</Text>
      </View>
      {diverged.length > 0 && (
        <View style={styles.chips}>
          {diverged.map(({ key, spread, unit }) => (
            <AgreementChip key={key} label={say(DIVERGE_LABEL[key])} spread={spread} unit={unit} />
          ))}
        </View>
      )}
      <MaterialLinks sources={material} />
    </View>
  );
}

const styles = StyleSheet.create({
  level: { ...TYPE.heading, fontVariant: ['tabular-nums'] },
  decision: { gap: 9, padding: 11, borderRadius: R.sm, backgroundColor: C.warnTint },
  head: { flexDirection: 'row', gap: 8 },
  icon: { marginTop: 2 },
  text: { ...TYPE.note, flex: 1, color: C.body },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
});
