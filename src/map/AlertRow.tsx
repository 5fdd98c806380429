import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { alertText } from '@/core/areas/alertText';
import { type Area, sourceByKind } from '@/core/areas/areas';
import { dateAtOffset, JST_OFFSET_H } from '@/core/calendar';
import { freshness, freshnessStamp } from '@/core/freshness';
import { sayIn } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import FreshnessNote from '@/ui/FreshnessNote';
import { useLang } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { openPage } from '@/ui/openPage';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

/** A standing alert of the peak. All of it and its age are always in sight; what to do about its age unfolds. */
export function AlertRow({ area, nowMs }: { area: Area; nowMs: number }) {
  const lang = useLang();
  const [open, setOpen] = useState(false);
  const volcano = sourceByKind(area.sources, 'volcano');
  const age = freshness(volcano ? 'alert' : 'reference', area.alertAsOf, dateAtOffset(nowMs, JST_OFFSET_H));
  return (
    <View style={styles.row}>
      <PressScale
        testID="map-alert"
        accessibilityState={{ expanded: open }}
        onPress={age.stale ? () => setOpen(!open) : undefined}
        style={styles.head}
      >
        <Icon name="warning" size={16} color={C.danger} style={styles.icon} />
        <View style={styles.texts}>
          <Text style={[TYPE.foot, styles.alert]}>{alertText(area, lang)}</Text>
          {!open && <Text style={[TYPE.foot, age.stale && styles.stale]}>{freshnessStamp(age, lang)}</Text>}
        </View>
        {age.stale && <Icon name={open ? 'chevron-up' : 'chevron-down'} size={14} color={C.mut} style={styles.icon} />}
      </PressScale>
      {open && (
        <FreshnessNote
          f={age}
          lang={lang}
          action={sayIn(lang)(UI.volcVerify)}
          onAction={volcano ? () => openPage(volcano.url) : undefined}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { paddingHorizontal: 12, paddingVertical: 8, borderRadius: R.md, backgroundColor: '#33191c' },
  head: { flexDirection: 'row', gap: 9, minHeight: 44 },
  icon: { marginTop: 1 },
  texts: { flex: 1 },
  alert: { color: C.ink },
  stale: { color: C.warn },
});
