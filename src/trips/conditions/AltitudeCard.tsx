import { memo } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { LevelReading } from '@/conditions/weather';
import { compass8 } from '@/conditions/wind';
import { roundHalfUp } from '@/core/numbers';
import { UI } from '@/core/text/ui';
import { Card, CardHead, Foot } from '@/ui/Card';
import { useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

/** The air by height, highest first. */
export const AltitudeCard = memo(function AltitudeCard({ levels }: { levels: readonly LevelReading[] }) {
  const say = useText();
  const day = say(UI.altDay);
  const { fontScale } = useWindowDimensions();
  const column = (widthDp: number) => [styles.cell, { flexBasis: widthDp * fontScale }];
  return (
    <Card>
      <CardHead icon="trending-up-outline" title={say(UI.altTitle) + (day && `（${day}）`)} note={say(UI.altNote)} />
      {levels.map(({ altM, tempC, windKmh, windFromDeg }) => (
        <View key={altM} accessible style={styles.row}>
          <Text style={[column(64), styles.height]}>{roundHalfUp(altM)} m</Text>
          <Text style={column(64)}>{tempC === null ? '—' : `${roundHalfUp(tempC)}°C`}</Text>
          <Text style={[column(96), styles.wind]}>
            {windKmh === null ? '—' : `${roundHalfUp(windKmh)} km/h ${compass8(windFromDeg) ?? ''}`.trim()}
          </Text>
        </View>
      ))}
      <Foot>{say(UI.altDisc)}</Foot>
    </Card>
  );
});

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    columnGap: 10,
    paddingVertical: 9,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: C.hairline,
  },
  cell: { ...TYPE.label, flexGrow: 1, fontVariant: ['tabular-nums'] },
  height: { fontWeight: '700', color: C.accent },
  wind: { textAlign: 'right' },
});
