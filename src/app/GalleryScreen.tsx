import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { backendClient } from '@/backend/client';
import { signInWithGoogle } from '@/backend/session';
import { AREAS } from '@/core/areas/areas';
import { emptyRose } from '@/core/rose';
import type { LangChoice } from '@/core/stores';
import { LANGS, pickStr } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import type { TourPlan } from '@/plan/tourPlan';
import { PlanExportSheet } from '@/trips/planExport/PlanExportSheet';
import { Btn } from '@/ui/Btn';
import { Card, SectionLabel } from '@/ui/Card';
import { Chip } from '@/ui/Chip';
import { Gallery } from '@/ui/Gallery';
import { useArea, useDanger, useLang, useLangChoice, useRose } from '@/ui/hooks';
import { Stepper } from '@/ui/Stepper';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { SAMPLE_LINE, SAMPLE_WAYPOINTS, samplePlan } from './samplePlan';

const LANG_CHOICES: readonly LangChoice[] = ['auto', ...LANGS];
const NORTH_FLAGGED = { ...emptyRose(), alpine: [3, 0, 0, 0, 0, 0, 0, 0] };

/** What has no screen of its own yet (shared choices, the export of a plan, account), then every control of the kit. Not part of the app. */
export function GalleryScreen() {
  return (
    <ScrollView style={styles.screen}>
      <SharedChoices />
      <PlanExport />
      <Account />
      <Gallery />
    </ScrollView>
  );
}

function SharedChoices() {
  const lang = useLang();
  const [langChoice, setLangChoice] = useLangChoice();
  const [areaId, setAreaId] = useArea();
  const [danger, setDanger] = useDanger(areaId);
  const [rose, setRose] = useRose(areaId);
  return (
    <Card style={styles.card}>
      <SectionLabel>{pickStr(UI.settingsTitle, lang)}</SectionLabel>
      <View style={styles.chips}>
        {LANG_CHOICES.map((choice) => (
          <Chip key={choice} label={choice} on={choice === langChoice} onPress={() => setLangChoice(choice)} />
        ))}
      </View>
      <View style={styles.chips}>
        {AREAS.slice(0, 4).map(({ id, name }) => (
          <Chip key={id} label={name} on={id === areaId} onPress={() => setAreaId(id)} />
        ))}
      </View>
      <Stepper label="danger" value={danger} min={0} max={5} onChange={setDanger} decLabel="lower danger" incLabel="raise danger" />
      <View style={styles.chips}>
        <Chip label="rose: alpine N 3" on={rose?.alpine[0] === 3} onPress={() => setRose(rose ? null : NORTH_FLAGGED)} />
      </View>
      <Text testID="shared-choices" style={TYPE.body}>
        {`${langChoice} · ${areaId} · danger ${danger} · rose ${rose ? 'set' : 'none'}`}
      </Text>
    </Card>
  );
}

/** Until the plan card can open it. */
function PlanExport() {
  const [plan, setPlan] = useState<TourPlan | null>(null);
  return (
    <Card style={styles.card}>
      <Btn label="export a sample plan" testID="open-plan-export" onPress={() => setPlan(samplePlan())} />
      {plan && (
        <PlanExportSheet plan={plan} line={SAMPLE_LINE} wpts={SAMPLE_WAYPOINTS} lineUnreached={false} onClose={() => setPlan(null)} />
      )}
    </Card>
  );
}

function Account() {
  const [account, setAccount] = useState('');
  useEffect(
    () => backendClient.onAuthEvent((_, session) => setAccount(session ? session.user.email || `anonymous ${session.user.id}` : 'none')),
    [],
  );

  async function signIn() {
    const result = await signInWithGoogle();
    if (!result.ok) setAccount(result.error);
  }
  return (
    <Card style={styles.card}>
      <Btn label="sign in with Google" testID="google-sign-in" onPress={signIn} />
      <Text testID="account" style={TYPE.body}>
        {account}
      </Text>
    </Card>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: C.bg },
  card: { margin: 16, gap: 12 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
