import { StyleSheet, View } from 'react-native';
import { SKY_SWATCH, type SkySegment } from '../layers/daySky';

/** A day's light, coloured by the sky of each hour. Fills its parent. */
export const SkyBar = ({ segs }: { segs: readonly SkySegment[] }) => (
  <View pointerEvents="none" style={styles.bar}>
    {segs.map(({ flex, sky, reference }, i) => (
      <View key={i} style={{ flex, opacity: reference ? 0.3 : 0.8, backgroundColor: sky ? SKY_SWATCH[sky] : undefined }} />
    ))}
  </View>
);

const styles = StyleSheet.create({ bar: { ...StyleSheet.absoluteFill, flexDirection: 'row' } });
