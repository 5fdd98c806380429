import { StyleSheet, Text, View } from 'react-native';
import type { PlanLinePoint } from '@/core/routeLine';
import { exportPlanGpx, exportPlanKml } from '@/plan/exports/planExports';
import type { PlanWaypoint } from '@/plan/exports/planGpxKml';
import type { TourPlan } from '@/plan/tourPlan';
import { Btn } from '@/ui/Btn';
import { Card, CardHead } from '@/ui/Card';
import { useLang, useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { PLAN_EXPORT_COPY as COPY } from './copy';
import { Outcome } from './Outcome';
import type { Exporter } from './useExport';

const FORMATS = [
  { kind: 'gpx', label: 'GPX', share: exportPlanGpx },
  { kind: 'kml', label: 'KML', share: exportPlanKml },
] as const;

export type PlannedLine = {
  /** Empty without a route, or without its geometry. */
  line: readonly PlanLinePoint[];
  wpts: readonly PlanWaypoint[];
  /** The peak's routes could not be loaded. */
  lineUnreached: boolean;
};

/** The planned line for other apps and GPS units. */
export function LineCard({ plan, line, wpts, lineUnreached, exporter }: PlannedLine & { plan: TourPlan; exporter: Exporter }) {
  const say = useText();
  const lang = useLang();
  return (
    <Card>
      <CardHead icon="git-branch-outline" title={say(COPY.line)} />
      {line.length > 1 ? (
        <View style={styles.content}>
          <Text style={TYPE.body}>{say(COPY.lineWhat)}</Text>
          <Text style={TYPE.note}>{say(COPY.linePlanned)}</Text>
          <View style={styles.formats}>
            {FORMATS.map(({ kind, label, share }) => (
              <Btn
                key={kind}
                label={label}
                busy={exporter.busy === kind}
                onPress={() => exporter.run(kind, () => share(plan, line, wpts, lang))}
                style={styles.format}
                testID={`plan-${kind}`}
              />
            ))}
          </View>
          {exporter.failed !== null && exporter.failed !== 'todoke' && <Outcome text={say(COPY.failed)} failed />}
        </View>
      ) : (
        <Text style={[TYPE.body, styles.nothing]}>{say(lineUnreached ? COPY.lineNotLoaded : COPY.noLine)}</Text>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  content: { gap: 10 },
  formats: { flexDirection: 'row', gap: 10, marginTop: 4 },
  format: { flex: 1 },
  nothing: { color: C.warn },
});
