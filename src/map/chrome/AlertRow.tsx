import { StyleSheet, Text, View } from 'react-native';
import { alertText } from '@/core/areas/alertText';
import { type Area, sourceByKind } from '@/core/areas/areas';
import { todayInJapan } from '@/core/calendar';
import { freshness } from '@/core/freshness';
import { sayIn } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import FreshnessNote from '@/ui/FreshnessNote';
import { useLang } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { openPage } from '@/ui/openPage';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

const PADDING = 8;

/** The first two lines of an alert, which say what it is about. */
export const alertStartHeight = (fontScale: number): number => 2 * (TYPE.foot.lineHeight * fontScale + PADDING);

/** A standing alert of the peak, its age, and how to check one that is old. */
export function AlertRow({ area, nowMs }: { area: Area; nowMs: number }) {
  const lang = useLang();
  const volcano = sourceByKind(area.sources, 'volcano');
  return (
    <View style={styles.row}>
      <View style={styles.head}>
        <Icon name="warning" size={16} color={C.danger} style={styles.icon} />
        <Text style={[TYPE.foot, styles.text]}>{alertText(area, lang)}</Text>
      </View>
      <FreshnessNote
        f={freshness(volcano ? 'alert' : 'reference', area.alertAsOf, todayInJapan(nowMs))}
        lang={lang}
        action={sayIn(lang)(UI.volcVerify)}
        onAction={volcano ? () => openPage(volcano.url) : undefined}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: 12, paddingVertical: PADDING, borderRadius: R.md, backgroundColor: '#33191c' },
  head: { flexDirection: 'row', gap: 9 },
  icon: { marginTop: 1 },
  text: { flex: 1, color: C.ink },
});
