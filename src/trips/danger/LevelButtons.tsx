import { StyleSheet, Text, View } from 'react-native';
import { DANGER } from '@/core/ratings';
import { useText } from '@/ui/hooks';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';

const LOCKED_OPACITY = 0.15;

type LevelButtonsProps = {
  /** 0 chooses none. */
  level: number;
  onPress: (level: number) => void;
  /** Of the levels that are not chosen. */
  opacity: number;
  locked?: boolean;
  /** Followed by the level. */
  testID: string;
};

/** The five avalanche danger levels to choose from. */
export function LevelButtons({ level, onPress, opacity, locked = false, testID }: LevelButtonsProps) {
  const say = useText();
  return (
    <View style={styles.row}>
      {Object.values(DANGER).map(({ key, color, ink, label }) => (
        <View key={key} style={{ opacity: locked ? LOCKED_OPACITY : key === level ? 1 : opacity }}>
          <PressScale
            testID={`${testID}-${key}`}
            haptic
            disabled={locked}
            selected={key === level}
            accessibilityLabel={`${key} ${say(label)}`}
            onPress={() => onPress(key)}
            style={[styles.button, { backgroundColor: color }, key === level && styles.chosen]}
          >
            <Text maxFontSizeMultiplier={1.3} style={[styles.digit, { color: ink }]}>
              {key}
            </Text>
          </PressScale>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 6 },
  button: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderColor: C.edgeStrong,
    borderRadius: R.sm,
  },
  chosen: { borderWidth: 2, borderColor: '#fff' },
  digit: { fontSize: 20, lineHeight: 26, fontWeight: '800' },
});
