import { StyleSheet, Text, View } from 'react-native';
import type { AreaSource } from '@/core/areas/areas';
import type { Freshness } from '@/core/freshness';
import { DANGER } from '@/core/ratings';
import { UI } from '@/core/text/ui';
import { Card } from '@/ui/Card';
import { useText } from '@/ui/hooks';
import { QuietLink } from '@/ui/QuietLink';
import { TYPE } from '@/ui/type';
import { LevelAge } from './LevelAge';
import { LevelEntry } from './LevelEntry';

type DangerPickerProps = {
  areaId: string;
  /** 0 is not set. */
  danger: number;
  onSet: (level: number) => void;
  age: Freshness;
  bulletinSource: AreaSource | null;
};

/** The day's avalanche danger of a peak, as the user reads it in the official bulletin. */
export function DangerPicker({ areaId, danger, onSet, age, bulletinSource }: DangerPickerProps) {
  const say = useText();
  const level = DANGER[danger];
  const covered = bulletinSource !== null;
  const title = covered
    ? level && age.stale
      ? UI.routeDangerLabelOld
      : UI.routeDangerLabel
    : level
      ? UI.routeDangerLabelNoBulletin
      : UI.dangerTitleNoBulletin;
  return (
    <Card style={styles.card}>
      <Text accessibilityRole="header" style={TYPE.caps}>
        {say(title)}
      </Text>
      <LevelEntry areaId={areaId} danger={danger} onSet={onSet} bulletinSource={bulletinSource}>
        {level ? (
          <View style={styles.beside}>
            <Text style={[TYPE.label, styles.level, { color: level.onDark }]}>{say(level.label)}</Text>
            <QuietLink label={say(UI.dangerClear)} onPress={() => onSet(0)} />
          </View>
        ) : (
          <Text style={TYPE.note}>{say(covered ? UI.routeDangerHint : UI.routeDangerHintNoBulletin)}</Text>
        )}
      </LevelEntry>
      {level && <LevelAge areaId={areaId} age={age} bulletinAvailable={covered} />}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 6 },
  beside: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 14, flexShrink: 1 },
  level: { fontWeight: '700' },
});
