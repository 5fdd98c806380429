import { View } from 'react-native';
import { wxClock } from '@/conditions/captions';
import { fmtClock } from '@/core/calendar';
import { useText } from '@/ui/hooks';
import { SLIDERS } from './copy';
import { adjustWeatherHour, followGapMs, POWDER_CLOCKS, POWDER_FROM_H, POWDER_TO_H, powderHourAt } from './sliderScale';
import { TextThumb, TimeTrack, TRACK, TrackMarks } from './TimeTrack';
import { useDrag } from './useDrag';

const THUMB_W = 36;

const placeOf = (hour: number): number => (hour - POWDER_FROM_H) / (POWDER_TO_H - POWDER_FROM_H);

/** An hour of the sun. */
export function PowderTimeSlider({ hour, onChange }: { hour: number; onChange: (hour: number) => void }) {
  const say = useText();
  const drag = useDrag({ value: hour, valueAt: powderHourAt, gapMs: followGapMs, onChange });
  const { shown, width } = drag;
  return (
    <TimeTrack
      testID="map-powder-slider"
      drag={drag}
      label={say(SLIDERS.sunTime)}
      hint={say(SLIDERS.byQuarters)}
      valueText={fmtClock(shown)}
      onStep={(action) => onChange(adjustWeatherHour(shown, action, POWDER_FROM_H, POWDER_TO_H))}
    >
      <View style={TRACK.groove} />
      {width > 0 && (
        <>
          <TrackMarks trackW={width} marks={POWDER_CLOCKS.map((clock) => ({ at: placeOf(clock), text: wxClock(clock) }))} />
          <TextThumb trackW={width} at={placeOf(shown)} width={THUMB_W} text={fmtClock(shown)} />
        </>
      )}
    </TimeTrack>
  );
}
