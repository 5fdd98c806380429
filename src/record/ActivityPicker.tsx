import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Activity } from '@/recording/track/trackTypes';
import { useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';
import { RECORD_COPY } from './copy';
import { ActivityGlyph } from './tour/ActivityGlyph';
import { actLabel, RECORD_ACTIVITIES } from './tour/activities';

type ActivityPickerProps = { activity: Activity; onChoose: (activity: Activity) => void };

/** Names the kind of the next recording; a press opens the others. */
export function ActivityPicker({ activity, onChoose }: ActivityPickerProps) {
  const lang = useLang();
  const say = useText();
  const [open, setOpen] = useState(false);

  function choose(chosen: Activity) {
    onChoose(chosen);
    setOpen(false);
  }

  return (
    <View>
      <PressScale onPress={() => setOpen(!open)} accessibilityState={{ expanded: open }} testID="record-activity" style={styles.row}>
        <ActivityGlyph activity={activity} size={28} color={C.ink} />
        <View style={styles.texts}>
          <Text style={styles.name}>{actLabel(activity, lang)}</Text>
          <Text style={styles.change}>{say(RECORD_COPY.change)}</Text>
        </View>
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
                <Text maxFontSizeMultiplier={1.2} style={[styles.choiceText, chosen && { color: C.selInk }]}>
                  {say(label)}
                </Text>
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
  texts: { flex: 1 },
  name: { fontSize: 20, lineHeight: 26, fontWeight: '800', color: C.ink },
  change: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: C.accent },
  choices: { flexDirection: 'row', gap: 10, paddingTop: 4 },
  choice: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 2,
    minHeight: 72,
    padding: 6,
    borderRadius: R.md,
    backgroundColor: 'rgba(255,255,255,.08)',
  },
  chosen: { backgroundColor: C.sel },
  choiceText: { textAlign: 'center', fontSize: 15, lineHeight: 20, fontWeight: '700', color: C.ink },
});
