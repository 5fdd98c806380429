import { lazy, Suspense, useEffect, useRef, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { beginAccountDataOperation, canCommitAccountDataOperation } from '@/core/account/accountData';
import { areaById } from '@/core/areas/areas';
import { type AreaHazard, areaHazards } from '@/core/areas/hazards';
import { reasonOf } from '@/core/failure';
import { device } from '@/platform/device';
import { keepAwake } from '@/platform/keepAwake';
import { nativeMem } from '@/platform/nativeMem';
import { getTerrain } from '@/terrain/terrainCache';
import type { TerrainData } from '@/terrain/terrainMeta';
import { Bg } from '@/ui/Bg';
import { Btn } from '@/ui/Btn';
import { Card, CardHead } from '@/ui/Card';
import { useLang, useStored } from '@/ui/hooks';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { cycleLine, endingLine, lastRunLine, missingPeak, PROBE_TEXT, rootsCaveat, stopLabel, terrainFailed, verdictText } from './copy';
import { lastProbe, PROBE_CYCLES, type ProbeRecord, probeCsv, probeVerdict, runProbe } from './memProbe';
import { ProbeTable } from './ProbeTable';

/** Fetched as the map screen does it: else a browser would load the 3D library with the app's start. */
const Map3D = lazy(async () => ({ default: (await import('../Map3D')).Map3D }));

const PEAK = 'kurodake';
const DEVICE = `${device.maker ?? '?'} ${device.model ?? '?'} · Android ${device.osVersion ?? '?'}`;

type Phase = 'idle' | 'loading' | 'running' | 'error' | 'done';
type Mountain = { data: TerrainData; hazards: readonly AreaHazard[] };

/** For developers: opens and closes the mountain many times, unseen, and tells what that does to the phone's memory. */
export function MemProbeScreen({ visible, onClose }: { visible: boolean; onClose: () => void }) {
  const lang = useLang();
  const [record] = useStored(lastProbe);
  const [phase, setPhase] = useState<Phase>('idle');
  const [fault, setFault] = useState<string | null>(null);
  const [cycle, setCycle] = useState(0);
  const [mountain, setMountain] = useState<Mountain | null>(null);
  const [open, setOpen] = useState(false);
  const stopped = useRef(false);
  const busy = phase === 'loading' || phase === 'running';
  useEffect(() => {
    if (busy) return keepAwake('mem-probe');
  }, [busy]);
  useEffect(() => {
    if (!visible) stopped.current = true;
    return () => {
      stopped.current = true;
    };
  }, [visible]);

  function fail(text: string) {
    setFault(text);
    setPhase('error');
  }

  async function start() {
    const token = beginAccountDataOperation();
    if (token === null) return;
    const area = areaById(PEAK);
    if (!nativeMem) return fail(PROBE_TEXT.noModule);
    if (!area) return fail(missingPeak(PEAK));
    stopped.current = false;
    setFault(null);
    setCycle(0);
    setPhase('loading');
    lastProbe.set({ device: DEVICE, status: 'running', rows: [] });
    try {
      setMountain({ data: await getTerrain(area), hazards: areaHazards(PEAK, lang) });
    } catch (failure) {
      return fail(terrainFailed(reasonOf(failure)));
    }
    if (stopped.current || !canCommitAccountDataOperation(token)) return setPhase('idle');
    setPhase('running');
    const isStopped = () => stopped.current;
    await runProbe({ memory: nativeMem, device: DEVICE, show: setOpen, isStopped, token, onCycle: setCycle });
    setPhase('done');
  }

  if (!visible) return null;
  const shown = record && record.rows.length > 0 ? record : null;
  return (
    <View style={styles.screen}>
      <View pointerEvents="none" style={StyleSheet.absoluteFill}>
        <Suspense>{open && mountain && <Map3D {...mountain} danger={2} terrainMode="winter" />}</Suspense>
      </View>
      <View pointerEvents="none" style={[StyleSheet.absoluteFill, styles.ground]} />
      <Bg />
      <ScrollView contentContainerStyle={styles.content}>
        <ScreenHeader
          title={PROBE_TEXT.title}
          subtitle={`${PROBE_TEXT.peak} · ${PROBE_CYCLES} 輪\n${DEVICE}`}
          right={<Btn kind="ghost" label={PROBE_TEXT.close} onPress={onClose} />}
        />
        <Card>
          <CardHead icon="pulse-outline" title={PROBE_TEXT.aboutTitle} note={PROBE_TEXT.about} />
          {busy ? (
            <Btn
              kind="danger"
              icon="stop-circle-outline"
              label={phase === 'loading' ? PROBE_TEXT.loading : stopLabel(cycle)}
              onPress={() => {
                stopped.current = true;
              }}
            />
          ) : (
            <Btn testID="probe-start" icon="play-outline" label={shown ? PROBE_TEXT.again : PROBE_TEXT.start} onPress={start} />
          )}
          {phase === 'running' && (
            <View style={styles.cycle}>
              <ActivityIndicator color={C.accent} />
              <Text style={TYPE.note}>{cycleLine(cycle)}</Text>
            </View>
          )}
          <Fault text={fault ?? (phase === 'done' && record ? endingLine(record) : null)} />
          {!nativeMem && <Text style={[TYPE.note, styles.below]}>{PROBE_TEXT.cannotMeasure}</Text>}
        </Card>
        {shown && !busy && phase !== 'done' && (
          <Card tone={shown.status === 'running' ? 'danger' : 'accent'}>
            <CardHead
              icon="time-outline"
              title={PROBE_TEXT.lastTitle}
              note={lastRunLine(shown)}
              color={shown.status === 'running' ? C.danger : C.accent}
            />
          </Card>
        )}
        {shown && !busy && <Result record={shown} />}
        {shown && <ProbeTable {...shown} />}
      </ScrollView>
    </View>
  );
}

const Fault = ({ text }: { text: string | null }) => text && <Text style={[TYPE.note, styles.below, styles.fault]}>{text}</Text>;

const TONES = { ok: C.ok, warn: C.warn, bad: C.danger };

function Result({ record }: { record: ProbeRecord }) {
  const verdict = probeVerdict(record);
  if (!verdict) return null;
  const { rows } = record;
  const roots = rows.at(-1)!.roots;
  const hasGraphics = rows.some(({ gfxMb }) => (gfxMb ?? 0) > 0);
  return (
    <>
      <Card tone={verdict.tone === 'bad' ? 'danger' : undefined}>
        <CardHead
          icon={verdict.tone === 'ok' ? 'checkmark-circle-outline' : 'alert-circle-outline'}
          title={PROBE_TEXT.verdictTitle}
          color={TONES[verdict.tone]}
        />
        <Text style={TYPE.body}>{verdictText(verdict, record)}</Text>
        <Text style={TYPE.note}>{hasGraphics ? PROBE_TEXT.graphics : PROBE_TEXT.noGraphics}</Text>
        {roots > 1 && <Text style={TYPE.note}>{rootsCaveat(roots)}</Text>}
      </Card>
      <Card>
        <CardHead icon="copy-outline" title={PROBE_TEXT.csvTitle} note={PROBE_TEXT.csvNote} />
        <Text selectable style={styles.csv}>
          {probeCsv(record)}
        </Text>
      </Card>
    </>
  );
}

const styles = StyleSheet.create({
  screen: { ...StyleSheet.absoluteFill, backgroundColor: C.bg },
  ground: { backgroundColor: C.bg },
  content: { gap: SPACE.gap, paddingHorizontal: SPACE.side, paddingBottom: 40 },
  cycle: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 10 },
  below: { marginTop: 10 },
  fault: { color: C.danger },
  csv: { fontFamily: 'monospace', fontSize: 11, lineHeight: 16, color: C.body },
});
