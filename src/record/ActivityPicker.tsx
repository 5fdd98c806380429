import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { pickStr } from '@/core/text/text';
import type { Activity } from '@/recording/trackTypes';
import { useLang } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { ActivityGlyph } from './ActivityGlyph';
import { actLabel, RECORD_ACTIVITIES } from './activities';
import { RECORD_COPY } from './copy';

type ActivityPickerProps = { activity: Activity; onChoose: (activity: Activity) => void };

/** Names the kind of the next recording; a press opens the others. */
export function ActivityPicker({ activity, onChoose }: ActivityPickerProps) {
  const lang = useLang();
  const [open, setOpen] = useState(false);

  function choose(chosen: Activity) {
    onChoose(chosen);
    setOpen(false);
  }

  return (
    <View>
      <PressScale onPress={() => setOpen(!open)} accessibilityState={{ expanded: open }} testID="record-activity" style={styles.row}>
        <ActivityGlyph activity={activity} size={28} color={C.ink} />
        <Text style={styles.name}>{actLabel(activity, lang)}</Text>
        <Text style={styles.change}>{pickStr(RECORD_COPY.change, lang)}</Text>
        <Icon name={open ? 'chevron-up' : 'chevron-down'} size={18} />
      </PressScale>
      {open && (
        <View accessibilityRole="radiogroup" style={styles.choices}>
          {RECORD_ACTIVITIES.filter(({ offered }) => offered).map(({ id, label }) => {
            const chosen = id === activity;
            return (
              <PressScale
                key={id}
                onPress={() => choose(id)}
                haptic
                accessibilityRole="radio"
                accessibilityState={{ checked: chosen }}
                style={[styles.choice, chosen && styles.chosen]}
              >
                <ActivityGlyph activity={id} size={24} color={chosen ? C.selInk : C.ink} />
                <Text style={[styles.choiceText, chosen && { color: C.selInk }]}>{pickStr(label, lang)}</Text>
              </PressScale>
            );
          })}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 56 },
  name: { flexGrow: 1, flexShrink: 1, fontSize: 20, lineHeight: 26, fontWeight: '800', color: C.ink },
  change: { flexShrink: 1, textAlign: 'right', fontSize: 15, lineHeight: 20, fontWeight: '600', color: C.accent },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, paddingTop: 4 },
  choice: {
    flexDirection: 'row',
    alignItems: 'center',
    flexGrow: 1,
    justifyContent: 'center',
    gap: 8,
    minHeight: 56,
    paddingHorizontal: 14,
    borderRadius: R.pill,
    backgroundColor: 'rgba(255,255,255,.08)',
  },
  chosen: { backgroundColor: C.sel },
  choiceText: { fontSize: 16, lineHeight: 22, fontWeight: '700', color: C.ink },
});
