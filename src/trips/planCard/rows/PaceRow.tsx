import { StyleSheet, Text, View } from 'react-native';
import type { PlanCell, PlanPace } from '@/plan/tourPlan';
import { Caution, Missing, Row } from '@/trips/planCard/parts';
import { Chip } from '@/ui/Chip';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { PACE } from './groundCopy';

type PaceRowProps = {
  pace: PlanCell<PlanPace> | null;
  /** At the pace that the plan goes by. */
  marginH: number | null;
  onPickPace?: (basis: PlanPace['basis']) => void;
};

/** Whose climbing pace the hours rest on, and what the other one would give. */
export function PaceRow({ pace, marginH, onPickPace }: PaceRowProps) {
  const say = useText();
  if (!pace) return null;
  const { basis, textbookRateUp, personal, qualified, needed, tooSmall, implausible, altRateUp, altTotalH, altMarginH } = pace.value;
  const margin = (hours: number) => (hours >= 0 ? say(PACE.spare, hours) : say(PACE.over, -hours));
  const names = [say(PACE.yourTours), say(PACE.theTextbook)] as const;
  const [own, other] = basis === 'yours' ? names : [names[1], names[0]];
  const pick = (next: PlanPace['basis']) => onPickPace && (() => onPickPace(next));
  return (
    <Row title={say(PACE.title)} tier="estimate">
      <View style={styles.choice}>
        <View style={styles.half}>
          <Chip label={say(PACE.textbook)} sub={`${textbookRateUp} u/h`} on={basis === 'textbook'} onPress={pick('textbook')} />
        </View>
        <View style={styles.half}>
          <Chip
            label={say(PACE.yours)}
            sub={personal ? `${personal.rateUp} u/h · ${personal.n}` : say(PACE.notEnough)}
            on={basis === 'yours'}
            disabled={!personal}
            onPress={pick('yours')}
          />
        </View>
      </View>
      {!personal && (
        <Missing>
          {say(PACE.none, qualified, needed)}
          {tooSmall + implausible > 0 && ` ${say(PACE.excluded, tooSmall, implausible)}`}
        </Missing>
      )}
      {pace.value.marginConflict && marginH !== null && altMarginH !== null ? (
        <View style={styles.conflict}>
          <Icon name="git-compare-outline" size={16} color={C.warn} />
          <Text style={styles.conflictText}>{say(PACE.conflict, own, margin(marginH), other, margin(altMarginH))}</Text>
        </View>
      ) : (
        altRateUp !== null && altTotalH !== null && <Caution>{say(PACE.other, altRateUp, altTotalH)}</Caution>
      )}
      {personal && <Caution>{say(PACE.median, personal.n, personal.rateUp, personal.slowest)}</Caution>}
    </Row>
  );
}

const styles = StyleSheet.create({
  choice: { flexDirection: 'row', gap: 8 },
  half: { flex: 1 },
  conflict: {
    flexDirection: 'row',
    gap: 8,
    padding: 10,
    borderWidth: 1,
    borderColor: C.warn,
    borderRadius: R.sm,
    backgroundColor: C.warnTint,
  },
  conflictText: { ...TYPE.note, flex: 1, color: C.warn },
});
