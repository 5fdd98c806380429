import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Say } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { planFreshness } from '@/plan/planFreshness';
import { useSavedPlans } from '@/plan/savedPlans';
import { type PackLedger, packLedger } from '@/terrain/packs/packLedger';
import { useInSight, useStore, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { PackDetails } from './PackDetails';
import { packStanding } from './packStanding';
import { createPeakPack, type PeakPackState } from './peakPack';

type OfflineRowProps = { id: string; name: string; first: boolean };

/** One peak of the list: what the phone keeps of it, or the way to keep it. */
export function OfflineRow({ id, name, first }: OfflineRowProps) {
  const say = useText();
  const [pack] = useState(() => createPeakPack(id));
  const state = useStore(pack);
  const inSight = useInSight();
  useEffect(() => {
    if (inSight) pack.refresh();
  }, [pack, inSight]);
  const plan = useSavedPlans().find((saved) => saved.plan.meta.areaId.value === id);
  const age = plan && planFreshness(plan, new Date().toISOString());
  const ledger = packLedger(state.manifest, {
    planAgoH: age?.savedAgoH ?? null,
    forecastAgoH: age?.forecastAgoH ?? null,
    terrainDamaged: state.terrainDamaged,
  });
  const progress = state.download && `${state.download.done}/${state.download.total}`;

  return (
    <View testID={`offline-${id}`} style={[styles.row, !first && styles.line]}>
      <View style={styles.head}>
        {/* What stands beside it says the name too. */}
        <Text aria-hidden style={[TYPE.label, styles.name]}>
          {name}
        </Text>
        {progress ? (
          <View style={styles.summary}>
            <Icon name="cloud-download-outline" size={18} />
            <Text accessibilityLiveRegion="polite" accessibilityLabel={`${name} ${progress}`} style={styles.figures}>
              {progress}
            </Text>
          </View>
        ) : ledger.status === 'none' ? (
          <PressScale accessibilityLabel={say(UI.ofDownload)} of={name} onPress={pack.download} style={styles.summary}>
            <Icon name="cloud-download-outline" size={18} />
            <Text style={styles.action}>{say(UI.ofDownload)}</Text>
          </PressScale>
        ) : (
          <Summary state={state} ledger={ledger} name={name} say={say} onPress={pack.toggle} />
        )}
      </View>
      {state.open && <PackDetails id={id} name={name} pack={pack} state={state} ledger={ledger} />}
    </View>
  );
}

type SummaryProps = { state: PeakPackState; ledger: PackLedger; name: string; say: Say; onPress: () => void };

function Summary({ state, ledger, name, say, onPress }: SummaryProps) {
  const { icon, color, label } = packStanding(ledger, state);
  const text = `${say(label)} · ${ledger.totalMb}MB`;
  return (
    <PressScale
      accessibilityLabel={`${name} ${text}`}
      accessibilityState={{ expanded: state.open }}
      onPress={onPress}
      style={styles.summary}
    >
      <Icon name={icon} size={18} color={color} />
      <Text style={[TYPE.note, styles.standing]}>{text}</Text>
      <Icon name={state.open ? 'chevron-up' : 'chevron-down'} size={15} color={C.mut} />
    </PressScale>
  );
}

const styles = StyleSheet.create({
  row: { paddingVertical: 4 },
  line: { borderTopWidth: StyleSheet.hairlineWidth, borderTopColor: C.hairline },
  // Where name and standing don't fit side by side, the standing takes a line of its own.
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  name: { flexGrow: 1, flexShrink: 1, flexBasis: 110, paddingVertical: 8 },
  summary: { flexDirection: 'row', alignItems: 'center', gap: 7, minHeight: 48, maxWidth: '100%', marginLeft: 'auto' },
  standing: { flexShrink: 1, color: C.body },
  action: { fontSize: 15, lineHeight: 21, fontWeight: '600', color: C.accent },
  figures: { fontSize: 15, lineHeight: 21, fontWeight: '600', fontVariant: ['tabular-nums'], color: C.ink },
});
