import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { freshnessStamp } from '@/core/freshness';
import { jmaVolcanoUrl } from '@/core/sites';
import type { PlanCell, PlanHazard } from '@/plan/tourPlan';
import { useLang, useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { CARD } from './copy';
import { MaterialLinks } from './MaterialLink';
import { Fact, Note } from './parts';

/** The peak's standing volcanic hazards, each with the age of its confirmation. */
export const HazardsBlock = memo(function HazardsBlock({ hazards }: { hazards: PlanCell<PlanHazard[]> }) {
  const say = useText();
  const lang = useLang();
  if (!hazards.value.length) return null;
  const volcanoes = new Set(hazards.value.flatMap(({ jmaVolcano }) => jmaVolcano ?? []));
  return (
    <View style={styles.block}>
      {hazards.value.map(({ name, note, alertAge }) => (
        <Fact key={name} icon="flame-outline" color={C.danger}>
          {note ? `${name} — ${note}` : name}
          {'\n'}
          <Text style={[TYPE.foot, alertAge.stale && styles.stale]}>{freshnessStamp(alertAge, lang)}</Text>
        </Fact>
      ))}
      <MaterialLinks
        sources={[...volcanoes].map((code) => ({ kind: 'volcano', label: say(CARD.jmaVolcano, code), url: jmaVolcanoUrl(code) }))}
      />
      <Note of={hazards} />
    </View>
  );
});

const styles = StyleSheet.create({
  block: { gap: 8, paddingTop: 14 },
  stale: { color: C.warn },
});
