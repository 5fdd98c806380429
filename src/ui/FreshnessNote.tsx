import { StyleSheet, Text, View } from 'react-native';
import { type Freshness, freshnessStamp, staleLine } from '@/core/freshness';
import type { Lang } from '@/core/text/text';
import { Icon, type IconName } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

/** A way out of a caution, such as the page on which to check. */
type CautionAction = { action?: string; onAction?: () => void };

type FreshnessNoteProps = CautionAction & {
  f: Freshness;
  lang: Lang;
  /** Whether an official bulletin covers the peak; without one its danger level is nobody's but the user's. */
  bulletinAvailable?: boolean;
};

/** How old a dated fact is, and what to do when it is too old. Stands below the fact. */
export default function FreshnessNote({ f, lang, action, onAction, bulletinAvailable = true }: FreshnessNoteProps) {
  const caution = staleLine(f, lang, bulletinAvailable);
  return (
    <View style={styles.block}>
      <Text style={[TYPE.foot, styles.stamp, f.stale && styles.stale]}>{freshnessStamp(f, lang, bulletinAvailable)}</Text>
      {caution && <CaveatNote text={caution} action={action} onAction={onAction} />}
    </View>
  );
}

export function CaveatNote({ text, action, onAction, icon = 'time-outline' }: CautionAction & { text: string; icon?: IconName }) {
  return (
    <View style={styles.caution}>
      <Icon name={icon} size={15} color={C.warn} style={styles.icon} />
      <View style={styles.texts}>
        <Text style={[TYPE.foot, styles.text]}>{text}</Text>
        {action && onAction && (
          <PressScale accessibilityRole="link" onPress={onAction} style={styles.action}>
            <Icon name="open-outline" size={14} />
            <Text style={[TYPE.foot, styles.actionText]}>{action}</Text>
          </PressScale>
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 6, marginTop: 4 },
  stamp: { fontVariant: ['tabular-nums'] },
  stale: { color: C.warn },
  caution: { flexDirection: 'row', gap: 8, padding: 10, borderRadius: R.sm, backgroundColor: C.warnTint },
  icon: { marginTop: 2 },
  texts: { flex: 1 },
  text: { color: C.body },
  action: { flexDirection: 'row', alignItems: 'center', gap: 6, minHeight: 44 },
  actionText: { flexShrink: 1, fontWeight: '700', color: C.accent },
});
