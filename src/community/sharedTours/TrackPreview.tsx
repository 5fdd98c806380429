import { useMemo } from 'react';
import { View } from 'react-native';
import Svg, { Polyline } from 'react-native-svg';
import { C } from '@/ui/tokens';
import { communityTrace, type PublicTrackPoint } from './publicTrack';

const HEIGHT = 200;

/** The shape of a track. */
export function TrackPreview({ points }: { points: readonly PublicTrackPoint[] }) {
  const lines = useMemo(() => communityTrace(points), [points]);
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="GPS track overview">
      <Svg width="100%" height={HEIGHT} viewBox="0 0 300 200">
        {lines.map((line) => (
          <Polyline key={line} points={line} fill="none" stroke={C.accent} strokeWidth={2} />
        ))}
      </Svg>
    </View>
  );
}
