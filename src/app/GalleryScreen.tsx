import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { MemProbeScreen } from '@/map3d/probe/MemProbeScreen';
import type { TourPlan } from '@/plan/tourPlan';
import { PlanExportSheet } from '@/trips/planExport/PlanExportSheet';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { Gallery } from '@/ui/Gallery';
import { C } from '@/ui/tokens';
import { SAMPLE_LINE, SAMPLE_WAYPOINTS, samplePlan } from './samplePlan';

/** What has no way into it yet (the export of a plan) or never will (a developer's tool), then every control of the kit. Not part of the app. */
export function GalleryScreen() {
  const [probing, setProbing] = useState(false);
  return (
    <View style={styles.screen}>
      <ScrollView>
        <PlanExport />
        <Card style={styles.card}>
          <Btn label="memory of the 3D view" testID="open-mem-probe" onPress={() => setProbing(true)} />
        </Card>
        <Gallery />
      </ScrollView>
      <MemProbeScreen visible={probing} onClose={() => setProbing(false)} />
    </View>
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
