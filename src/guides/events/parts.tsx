import type { ReactNode } from 'react';
import { StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { Btn } from '@/ui/Btn';
import { useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { Notice } from '@/ui/Notice';
import { openPage } from '@/ui/openPage';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { BOOKING_DEV_ORIGIN } from '../origins';
import { EVENT_PAGE, stateCopy } from './copy';
import type { SignupState } from './signup';

const STATE_LOOK: Record<SignupState, { icon: IconName; color: string }> = {
  received: { icon: 'hourglass-outline', color: C.body },
  date_pending: { icon: 'calendar-outline', color: C.body },
  confirmed: { icon: 'checkmark-circle', color: C.ok },
  unavailable_on_date: { icon: 'alert-circle-outline', color: C.warn },
  declined: { icon: 'close-circle-outline', color: C.mut },
  withdrawn: { icon: 'remove-circle-outline', color: C.mut },
  event_cancelled: { icon: 'ban-outline', color: C.mut },
};
const UNKNOWN_LOOK = { icon: 'help-circle-outline', color: C.mut } as const;

/** How a request stands, in a word. */
export function StateBadge({ state, small = false }: { state: SignupState | null; small?: boolean }) {
  const say = useText();
  const { icon, color } = state ? STATE_LOOK[state] : UNKNOWN_LOOK;
  return (
    <View style={styles.badge}>
      <Icon name={icon} size={small ? 16 : 22} color={color} style={styles.badgeIcon} />
      <Text style={[small ? TYPE.note : TYPE.heading, styles.text, { color }]}>{say(stateCopy(state).label)}</Text>
    </View>
  );
}

/** So that nobody takes requests to a developer's machine for real ones. */
export function TestBuildBanner() {
  const say = useText();
  return BOOKING_DEV_ORIGIN ? <Notice icon="construct-outline" text={say(EVENT_PAGE.testBuild, BOOKING_DEV_ORIGIN)} /> : null;
}

export function WebButton({ url, style }: { url: string; style?: ViewStyle }) {
  const label = useText()(EVENT_PAGE.openWeb);
  return <Btn kind="ghost" icon="open-outline" label={label} onPress={() => openPage(url)} style={style} />;
}

/** One thing to know about an event, below its name. */
export function Fact({ icon, label, children }: { icon: IconName; label: string; children: ReactNode }) {
  return (
    <View style={styles.fact}>
      <Icon name={icon} size={17} style={styles.factIcon} />
      <View style={styles.text}>
        <Text style={TYPE.note}>{label}</Text>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  badge: { flexDirection: 'row', gap: 7 },
  badgeIcon: { marginTop: 2 },
  fact: { flexDirection: 'row', gap: 12, paddingVertical: 8 },
  factIcon: { marginTop: 3 },
  text: { flex: 1 },
});
