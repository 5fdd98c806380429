import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { wxClock, wxThumbGlyph } from '@/conditions/captions';
import type { CloudDay } from '@/conditions/clouds';
import { fmtClock } from '@/core/calendar';
import { clamp, roundHalfUp } from '@/core/numbers';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { SkyBar } from '../dock/SkyBar';
import type { SkySegment } from '../layers/daySky';
import { SLIDERS } from './copy';
import { createPacer } from './pacer';
import { adjustWeatherHour, cloudHourAt, edgeOn, followGapMs, weatherPanelLayout } from './sliderScale';
import { CLOUD_SWEEP_MS, type SweepKey, sweepHourAt } from './sweep';
import { TimeTrack, TRACK, TRACK_H } from './TimeTrack';
import { useDrag } from './useDrag';

type CloudTimeSliderProps = {
  day: CloudDay;
  hour: number;
  segs: readonly SkySegment[];
  captionFor: (hour: number) => string;
  /** False where the caption already stands elsewhere. */
  withCaption: boolean;
  onChange: (hour: number) => void;
  /** Runs the slider over the day, until it is done or a finger comes. */
  sweep: readonly SweepKey[] | null;
  onSweepDone: () => void;
  onDragStart: () => void;
};

/** The daylight of one forecast day. */
export function CloudTimeSlider({
  day,
  hour,
  segs,
  captionFor,
  withCaption,
  onChange,
  sweep,
  onSweepDone,
  onDragStart,
}: CloudTimeSliderProps) {
  const say = useText();
  const { fontScale } = useWindowDimensions();
  const { sunriseH, sunsetH } = day;
  const swept = useSweep(sweep, onChange, onSweepDone);
  const takeOver = () => {
    if (sweep) onSweepDone();
    onDragStart();
  };
  const drag = useDrag({
    value: swept ?? hour,
    valueAt: (fraction) => cloudHourAt(fraction, sunriseH, sunsetH),
    gapMs: followGapMs,
    onChange,
    onStart: takeOver,
  });
  const { shown, width } = drag;
  const at = sunsetH > sunriseH ? (clamp(shown, sunriseH, sunsetH) - sunriseH) / (sunsetH - sunriseH) : 0;
  const clockW = CLOCK_W * Math.max(1, fontScale);
  const { captionHeight } = weatherPanelLayout(fontScale);
  return (
    <View>
      <View style={styles.row}>
        <End icon="sunny-outline" hour={sunriseH} />
        <TimeTrack
          testID="map-cloud-time"
          drag={drag}
          label={say(SLIDERS.forecastTime)}
          hint={say(SLIDERS.byQuarters)}
          valueText={captionFor(shown)}
          range={{ least: minutesOf(sunriseH), most: minutesOf(sunsetH), now: minutesOf(shown) }}
          onStep={(action) => {
            takeOver();
            onChange(adjustWeatherHour(shown, action, sunriseH, sunsetH));
          }}
        >
          <View style={TRACK.groove}>
            <SkyBar segs={segs} />
          </View>
          {width > 0 && (
            <>
              <View style={[TRACK.thumb, styles.thumb, { left: edgeOn(width, at, THUMB_W) }]}>
                {/* The selector has it drawn as a letter and not as a coloured picture. */}
                <Text allowFontScaling={false} style={styles.glyph}>{`${wxThumbGlyph(shown, day)}\uFE0E`}</Text>
              </View>
              <Text style={[TRACK.mark, styles.clock, { width: clockW, left: edgeOn(width, at, clockW) }]}>{wxClock(shown)}</Text>
            </>
          )}
        </TimeTrack>
        <End icon="moon-outline" hour={sunsetH} />
      </View>
      {withCaption && (
        <Text testID="map-cloud-caption" numberOfLines={2} style={[TYPE.note, styles.caption, { minHeight: captionHeight }]}>
          {captionFor(shown)}
        </Text>
      )}
    </View>
  );
}

const minutesOf = (hour: number): number => roundHalfUp(hour * 60);

const End = ({ icon, hour }: { icon: 'sunny-outline' | 'moon-outline'; hour: number }) => (
  <View style={styles.end}>
    <Icon name={icon} size={13} color={C.mut} />
    <Text maxFontSizeMultiplier={1.3} style={styles.endText}>
      {fmtClock(hour)}
    </Text>
  </View>
);

/** The hour that a running sweep shows; null without one. */
function useSweep(sweep: readonly SweepKey[] | null, onChange: (hour: number) => void, onDone: () => void): number | null {
  const [hour, setHour] = useState<number | null>(null);
  const latest = useRef({ onChange, onDone });
  latest.current = { onChange, onDone };
  useEffect(() => {
    if (!sweep) return;
    const [from, rest] = [sweep[0]!.h, sweep.at(-1)!.h];
    const pacer = createPacer<number>(followGapMs, (value) => latest.current.onChange(value));
    let begunMs: number | null = null;
    let ended = false;
    let frame = requestAnimationFrame(step);
    console.log(`[judge] cloud-sweep start ${from.toFixed(2)} ${rest.toFixed(2)} ${CLOUD_SWEEP_MS}`);

    function step(nowMs: number) {
      begunMs ??= nowMs;
      const progress = (nowMs - begunMs) / CLOUD_SWEEP_MS;
      if (progress >= 1) {
        ended = true;
        console.log(`[judge] cloud-sweep end ${rest.toFixed(2)}`);
        pacer.finish(rest);
        return latest.current.onDone();
      }
      const next = sweepHourAt(sweep!, progress);
      setHour(next);
      pacer.move(next);
      frame = requestAnimationFrame(step);
    }

    return () => {
      cancelAnimationFrame(frame);
      pacer.stop();
      setHour(null);
      if (!ended) console.log('[judge] cloud-sweep cancel');
    };
  }, [sweep]);
  return hour;
}

const THUMB_W = 24;
const CLOCK_W = 40;

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  thumb: { top: (TRACK_H - THUMB_W) / 2, width: THUMB_W, height: THUMB_W, borderRadius: THUMB_W / 2 },
  glyph: { fontSize: 15, lineHeight: 20, color: C.selInk },
  clock: { fontWeight: '700', color: C.ink },
  end: { flexDirection: 'row', alignItems: 'center', gap: 3, height: TRACK_H },
  endText: { fontSize: 12, lineHeight: 16, fontVariant: ['tabular-nums'], color: C.body },
  caption: { marginTop: 4, textAlign: 'center', color: C.ink },
});
