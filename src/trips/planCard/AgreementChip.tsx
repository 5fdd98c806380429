import { StyleSheet, Text, View } from 'react-native';
import type { ModelAgreement } from '@/conditions/weatherModels';
import { roundHalfUp } from '@/core/numbers';
import { T4 } from '@/core/text/text';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';

const AGREE = T4('モデル一致', 'models agree', '模型一致', '模型一致');
const DISAGREE = T4('モデル不一致', 'models disagree', '模型分歧', '模型分歧');

type AgreementChipProps = { label: string; spread: Pick<ModelAgreement, 'agreement' | 'min' | 'max'> | undefined; unit: string };

/** Whether the forecast models agree on one figure; nothing when fewer than two have it. */
export function AgreementChip({ label, spread, unit }: AgreementChipProps) {
  const say = useText();
  if (spread?.agreement !== 'concur' && spread?.agreement !== 'diverge') return null;
  const apart = spread.agreement === 'diverge';
  const color = apart ? C.warn : C.accent;
  const range = apart && modelRange(spread);
  return (
    <View style={[styles.chip, { borderColor: color }, apart && styles.apart]}>
      <Icon name={apart ? 'alert-circle-outline' : 'git-compare-outline'} size={13} color={color} />
      <Text style={[styles.text, { color }]}>
        {label} · {say(apart ? DISAGREE : AGREE)}
        {range ? ` ${range}${unit}` : ''}
      </Text>
    </View>
  );
}

/** From the lowest to the highest model, in whole numbers; null when either is missing. */
export const modelRange = ({ min, max }: Pick<ModelAgreement, 'min' | 'max'>): string | null =>
  min == null || max == null ? null : `${roundHalfUp(min)}–${roundHalfUp(max)}`;

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    maxWidth: '100%',
    paddingVertical: 3,
    paddingHorizontal: 9,
    borderWidth: 1,
    borderRadius: R.pill,
  },
  apart: { backgroundColor: C.warnTint },
  text: { flexShrink: 1, fontSize: 12.5, lineHeight: 17, fontWeight: '600' },
});
