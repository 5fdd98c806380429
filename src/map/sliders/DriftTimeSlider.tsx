import { StyleSheet, View } from 'react-native';
import { driftPushGapMs } from '@/conditions/drift/driftWindow';
import { driftTimeLabel, driftWeekday } from '@/conditions/drift/driftWording';
import { clamp, roundHalfUp } from '@/core/numbers';
import type { Lang } from '@/core/text/text';
import { useText } from '@/ui/hooks';
import { SLIDERS } from './copy';
import { TextThumb, TimeTrack, TRACK, TrackMarks } from './TimeTrack';
import { useDrag } from './useDrag';

type DriftTimeSliderProps = {
  /** The hours of the drift window on the Japan clock, oldest first. */
  times: readonly string[];
  nowIdx: number;
  idx: number;
  lang: Lang;
  onChange: (idx: number) => void;
};

const THUMB_W = 64;

/** An hour among the past and coming days of wind and snow. */
export function DriftTimeSlider({ times, nowIdx, idx, lang, onChange }: DriftTimeSliderProps) {
  const say = useText();
  const last = times.length - 1;
  const drag = useDrag({ value: idx, valueAt: (fraction) => roundHalfUp(fraction * last), gapMs: driftPushGapMs, onChange });
  const { shown, width } = drag;
  const placeOf = (hour: number) => (last > 0 ? hour / last : 0);
  const midnights = times.flatMap((time, hour) =>
    hour > 0 && time.slice(11, 13) === '00' ? { at: placeOf(hour), text: driftWeekday(time, lang) } : [],
  );
  const label = driftTimeLabel(times[clamp(shown, 0, last)] ?? '', lang);
  return (
    <TimeTrack
      testID="map-drift-slider"
      drag={drag}
      label={say(SLIDERS.driftTime)}
      valueText={label}
      onStep={(action) => onChange(clamp(shown + (action === 'increment' ? 1 : -1), 0, last))}
    >
      <View style={TRACK.groove}>{last > 0 && <View style={[styles.now, { left: `${placeOf(nowIdx) * 100}%` }]} />}</View>
      {width > 0 && (
        <>
          <TrackMarks trackW={width} marks={midnights} />
          <TextThumb trackW={width} at={placeOf(shown)} width={THUMB_W} text={label} />
        </>
      )}
    </TimeTrack>
  );
}

const styles = StyleSheet.create({
  now: { position: 'absolute', top: 0, bottom: 0, width: 2, backgroundColor: 'rgba(255,255,255,.45)' },
});
