import { memo, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AREAS, type Area } from '@/core/areas/areas';
import { Btn } from '@/ui/Btn';
import { Card, CardHead, Foot } from '@/ui/Card';
import { Chip } from '@/ui/Chip';
import { useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { comparePeaks } from './comparePeaks';
import { COMPARE } from './copy';
import { useAnswer } from './useAnswer';

const MOST = 4;

/** Has tomorrow's forecasts of a few peaks put side by side. */
export const CompareCard = memo(function CompareCard({ today }: { today: string }) {
  const say = useText();
  const lang = useLang();
  const [open, setOpen] = useState(false);
  const [chosen, setChosen] = useState<readonly Area[]>([]);
  const question = [today, lang, ...chosen.map(({ id }) => id)].join();
  const { busy, answer, error, run } = useAnswer(question, () => comparePeaks(chosen, today, lang));
  const toggle = (area: Area) =>
    setChosen(chosen.includes(area) ? chosen.filter((other) => other !== area) : [...chosen, area].slice(0, MOST));
  return (
    <Card>
      <PressScale
        testID="compare-open"
        accessibilityState={{ expanded: open }}
        onPress={() => setOpen(!open)}
        scaleTo={0.985}
        style={styles.toggle}
      >
        <CardHead
          icon="git-compare-outline"
          title={say(COMPARE.title)}
          right={<Icon name={open ? 'chevron-up' : 'chevron-down'} size={18} color={C.mut} />}
        />
      </PressScale>
      {open && (
        <View style={styles.content}>
          <Text style={TYPE.note}>{say(COMPARE.hint)}</Text>
          <View style={styles.peaks}>
            {AREAS.map((area) => (
              <Chip
                key={area.id}
                testID={`compare-${area.id}`}
                label={area.name.split(' ')[0]!}
                on={chosen.includes(area)}
                onPress={() => toggle(area)}
              />
            ))}
          </View>
          <Btn
            testID="compare-run"
            label={busy ? say(COMPARE.comparing) : say(COMPARE.compare, chosen.length)}
            disabled={chosen.length < 2}
            busy={busy}
            onPress={run}
          />
          {(answer !== null || error !== null) && (
            <View style={styles.answer}>
              <Text accessibilityLiveRegion="polite" style={TYPE.body}>
                {answer ?? say(COMPARE.failed)}
              </Text>
              {answer !== null && <Foot>{say(COMPARE.foot)}</Foot>}
            </View>
          )}
        </View>
      )}
    </Card>
  );
});

const styles = StyleSheet.create({
  /** High enough for a glove, at the expense of the card's own padding. */
  toggle: { minHeight: 48, marginVertical: -8, paddingTop: 12 },
  content: { gap: 12 },
  peaks: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  answer: { padding: 12, borderRadius: R.sm, backgroundColor: C.surface2 },
});
