import { StyleSheet, Text, View } from 'react-native';
import { T4 } from '@/core/text/text';
import type { PlanTier } from '@/plan/tourPlan';
import { useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';

type Look = { ground: string; ink: string; border: string; icon: IconName; label: ReturnType<typeof T4> };

const outlined = { ground: 'transparent', ink: C.accent, border: C.accent };
const cautious = { ground: C.warnTint, ink: C.warn, border: C.warn };

export const TIER_BADGE: Readonly<Record<PlanTier, Look>> = {
  certain: {
    ground: C.accentDeep,
    ink: '#fff',
    border: C.accentDeep,
    icon: 'document-text-outline',
    label: T4('資料', 'Data', '資料', '资料'),
  },
  estimate: { ...outlined, icon: 'calculator-outline', label: T4('推定', 'Estimate', '推估', '推估') },
  model: { ...outlined, icon: 'cloudy-outline', label: T4('予報', 'Forecast', '預報', '预报') },
  human: { ...cautious, icon: 'person-outline', label: T4('あなたが判断', 'Your call', '你判斷', '你判断') },
  suspect: { ...cautious, icon: 'alert-circle-outline', label: T4('表示しない', 'Not shown', '不顯示', '不显示') },
};

/** Says what kind of knowledge the figures beside it are. */
export function TierBadge({ tier }: { tier: PlanTier }) {
  const say = useText();
  const { ground, ink, border, icon, label } = TIER_BADGE[tier];
  return (
    <View style={[styles.badge, { backgroundColor: ground, borderColor: border }]}>
      <Icon name={icon} size={11} color={ink} />
      <Text style={[styles.label, { color: ink }]}>{say(label)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 4,
    paddingVertical: 2,
    paddingHorizontal: 7,
    borderWidth: 1,
    borderRadius: R.pill,
  },
  label: { flexShrink: 1, fontSize: 11, lineHeight: 15, fontWeight: '700' },
});
