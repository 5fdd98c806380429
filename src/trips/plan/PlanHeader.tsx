import { useNavigation } from '@react-navigation/native';
import { memo, useCallback, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { UI } from '@/core/text/ui';
import { useSavedPlans } from '@/plan/savedPlans';
import { SAVED_PLANS } from '@/trips/savedPlans/copy';
import { SavedPlansSheet } from '@/trips/savedPlans/SavedPlansSheet';
import { TripsSegments } from '@/trips/TripsSegments';
import { GlyphButton } from '@/ui/GlyphButton';
import { useText } from '@/ui/hooks';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C } from '@/ui/tokens';

/** Leads to the saved plans, whatever became of the one below. */
export const PlanHeader = memo(function PlanHeader({ subtitle }: { subtitle?: string }) {
  const say = useText();
  const navigation = useNavigation();
  const count = useSavedPlans().length;
  const [open, setOpen] = useState(false);
  const close = useCallback(() => setOpen(false), []);
  return (
    <>
      <ScreenHeader
        title={say(UI.todayTitle)}
        subtitle={subtitle}
        right={
          <View style={styles.buttons}>
            {count > 0 && (
              <View>
                <GlyphButton icon="bookmark" label={say(SAVED_PLANS.open)} onPress={() => setOpen(true)} testID="saved-plans-open" />
                <View aria-hidden pointerEvents="none" style={styles.badge}>
                  <Text allowFontScaling={false} style={styles.count}>
                    {count}
                  </Text>
                </View>
              </View>
            )}
            <GlyphButton
              icon="settings-outline"
              label={say(UI.settingsTitle)}
              onPress={() => navigation.navigate('Settings', { from: 'Today' })}
              testID="today-settings"
            />
          </View>
        }
      />
      <TripsSegments />
      {open && <SavedPlansSheet onClose={close} />}
    </>
  );
});

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 8 },
  badge: {
    position: 'absolute',
    top: -2,
    right: -2,
    minWidth: 20,
    height: 20,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: C.accentDeep,
  },
  count: { fontSize: 12, fontWeight: '800', color: '#fff' },
});
