import { StyleSheet, Text, View } from 'react-native';
import { type Area, sourceByKind } from '@/core/areas';
import { dateAtOffset, JST_OFFSET_H } from '@/core/calendar';
import { freshness } from '@/core/freshness';
import { pickStr } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { links } from '@/platform/links';
import { useLang } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import FreshnessNote from './FreshnessNote';

/** A standing alert of the peak, with its age. */
export function AlertRow({ area, nowMs }: { area: Area; nowMs: number }) {
  const lang = useLang();
  const volcano = sourceByKind(area.sources, 'volcano');
  const age = freshness(volcano ? 'alert' : 'reference', area.alertAsOf, dateAtOffset(nowMs, JST_OFFSET_H));
  return (
    <View style={styles.row}>
      <Icon name="warning" size={16} color={C.danger} style={styles.icon} />
      <View style={styles.texts}>
        <Text style={[TYPE.foot, styles.alert]}>{area.alert}</Text>
        <FreshnessNote
          f={age}
          lang={lang}
          action={pickStr(UI.volcVerify, lang)}
          onAction={volcano ? () => void links.openWeb(volcano.url).catch(() => {}) : undefined}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 9, padding: 12, borderRadius: R.md, backgroundColor: '#33191c' },
  icon: { marginTop: 1 },
  texts: { flex: 1 },
  alert: { color: C.ink },
});
