import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import type { TourPlan } from '@/plan/tourPlan';
import { PlanExportSheet } from '@/trips/planExport/PlanExportSheet';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { Gallery } from '@/ui/Gallery';
import { C } from '@/ui/tokens';
import { SAMPLE_LINE, SAMPLE_WAYPOINTS, samplePlan } from './samplePlan';

/** What has no way into it yet (the export of a plan), then every control of the kit. Not part of the app. */
export function GalleryScreen() {
  return (
    <ScrollView style={styles.screen}>
      <PlanExport />
      <Gallery />
    </ScrollView>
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

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: C.bg }, card: { margin: 16 } });
