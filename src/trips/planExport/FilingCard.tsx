import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { areaStations, type JurisdictionRow, muniLabel, stationLabel } from '@/core/areas/jurisdiction';
import { JURISDICTION_ASOF } from '@/core/areas/policeStations';
import { UI } from '@/core/text/ui';
import {
  TODOKE_LINKS,
  TODOKE_LINKS_ASOF,
  TODOKE_SUBMISSION_SERVICES,
  todokeServiceHint,
  todokeServiceLink,
} from '@/plan/exports/filingServices';
import { loadTodokeSubmitted, saveTodokeSubmitted } from '@/plan/exports/submissionMarks';
import { planKey } from '@/plan/savedPlans';
import type { TourPlan } from '@/plan/tourPlan';
import { Card, CardHead, Foot } from '@/ui/Card';
import { Chip } from '@/ui/Chip';
import { useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { ListRow } from '@/ui/ListRow';
import { openPage } from '@/ui/openPage';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { PLAN_EXPORT_COPY as COPY } from './copy';

/** Where the climbing plan can be filed, and whether the user has done so. */
export function FilingCard({ plan, revision }: { plan: TourPlan; revision: string }) {
  const say = useText();
  const lang = useLang();
  const planId = planKey(plan);
  const yamap = TODOKE_LINKS.find(({ id }) => id === 'yamap')!;
  return (
    <Card>
      <CardHead icon="send-outline" title={say(UI.todokeLinksTitle)} />
      {TODOKE_SUBMISSION_SERVICES.map((service, i) => {
        const target = todokeServiceLink(service, plan);
        return (
          <LinkRow key={service.id} first={i === 0} label={say(service.label)} note={todokeServiceHint(target, lang)} url={target.url} />
        );
      })}
      <LinkRow label={say(UI.todokeYamapLink)} url={yamap.url} />
      <Text style={TYPE.note}>{say(COPY.linksAsOf, TODOKE_LINKS_ASOF)}</Text>
      <SubmissionMark key={`${planId}\n${revision}`} planId={planId} revision={revision} />
      <Stations rows={areaStations(plan.meta.areaId.value)} />
    </Card>
  );
}

function LinkRow({ url, ...row }: { first?: boolean; label: string; note?: string; url: string }) {
  return <ListRow {...row} multiline right={<Icon name="open-outline" size={16} color={C.mut} />} onPress={() => openPage(url)} />;
}

/** The user's own note. It belongs to one plan and one revision of its draft, and is made anew for another. */
function SubmissionMark({ planId, revision }: { planId: string; revision: string }) {
  const say = useText();
  const [submitted, setSubmitted] = useState(false);
  const [busy, setBusy] = useState(true);
  const [failed, setFailed] = useState(false);

  useEffect(() => {
    loadTodokeSubmitted(planId, revision).then((stored) => {
      setSubmitted(stored ?? false);
      setFailed(stored === null);
      setBusy(false);
    });
  }, [planId, revision]);

  async function toggle() {
    setBusy(true);
    const stored = await saveTodokeSubmitted(planId, revision, !submitted);
    if (stored) setSubmitted(!submitted);
    setFailed(!stored);
    setBusy(false);
  }
  return (
    <View style={styles.mark}>
      {busy ? (
        <ActivityIndicator size="small" color={C.accent} style={styles.waiting} />
      ) : (
        <Chip label={say(submitted ? UI.todokeSelfReportOn : UI.todokeSelfReportOff)} on={submitted} onPress={toggle} />
      )}
      <Foot>{say(UI.todokeOwnSubmissionNote)}</Foot>
      {failed && <Text style={[TYPE.foot, styles.failed]}>{say(UI.todokeStatusStoreFailed)}</Text>}
    </View>
  );
}

function Stations({ rows }: { rows: readonly JurisdictionRow[] }) {
  const say = useText();
  const lang = useLang();
  if (rows.length === 0) return null;
  return (
    <View style={styles.stations}>
      <Text accessibilityRole="header" style={TYPE.caps}>
        {say(COPY.stations, JURISDICTION_ASOF)}
      </Text>
      {rows.map(({ station, munis }) => (
        <View key={station.id}>
          <View style={styles.station}>
            <Text style={TYPE.body}>{stationLabel(station, lang)}</Text>
            <Text style={TYPE.body}>{station.tel}</Text>
          </View>
          <Text style={TYPE.note}>{munis.map((muni) => muniLabel(muni, lang)).join('・')}</Text>
        </View>
      ))}
      <Text style={TYPE.note}>{say(rows.length > 1 ? COPY.severalStations : COPY.oneStation)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  mark: { alignItems: 'flex-start', marginTop: 16 },
  waiting: { height: 44 },
  failed: { color: C.warn },
  /** A number never breaks: it goes to the next line as a whole. */
  station: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 10 },
  stations: { gap: 10, marginTop: 20, paddingTop: 16, borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: C.edge },
});
