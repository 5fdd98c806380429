import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { weatherFetchedJst } from '@/conditions/fetchStamps';
import { UI } from '@/core/text/ui';
import { noteText } from '@/plan/planNotes';
import type { PlanCell, PlanTier } from '@/plan/tourPlan';
import { useLang, useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { TierBadge } from './TierBadge';

// What all blocks of the plan card are made of.

/** A titled block of figures with the kind of knowledge that they are. */
export function Row({ title, tier, children }: { title: string; tier: PlanTier; children?: ReactNode }) {
  return (
    <View style={styles.row}>
      <RowHead title={title} tier={tier} />
      {children}
    </View>
  );
}

export function RowHead({ title, tier }: { title: string; tier: PlanTier }) {
  return (
    <View style={styles.head}>
      <Text accessibilityRole="header" style={[TYPE.label, styles.title]}>
        {title}
      </Text>
      <TierBadge tier={tier} />
    </View>
  );
}

type FactProps = { icon: IconName; color?: string; style?: StyleProp<ViewStyle>; children: ReactNode };

/** One line behind an icon; `color` is the icon's. */
export function Fact({ icon, color = C.accent, style, children }: FactProps) {
  return (
    <View style={[styles.fact, style]}>
      <Icon name={icon} size={16} color={color} style={styles.factIcon} />
      <Text style={[TYPE.label, styles.factText]}>{children}</Text>
    </View>
  );
}

/** The quieter part of a line. */
export const Quiet = ({ children }: { children: ReactNode }) => <Text style={styles.quiet}>{children}</Text>;

/** What a figure rests on or must not be taken for; nothing without a text. */
export const Caution = ({ children, warn = false }: { children: ReactNode; warn?: boolean }) =>
  children ? <Text style={[TYPE.foot, warn && styles.warn]}>{children}</Text> : null;

/** When a forecast was fetched, which may be longer ago than the rest of the plan. */
export function FetchedAt({ stamp }: { stamp: string | null | undefined }) {
  const say = useText();
  const time = weatherFetchedJst(stamp);
  return time ? <Caution>{`Open-Meteo · ${time} ${say(UI.fetchedSuffix)}`.trim()}</Caution> : null;
}

/** The note of a figure, in the reader's language. */
export const Note = ({ of: cell }: { of: PlanCell<unknown> | null | undefined }) => <Caution>{noteText(cell?.note, useLang())}</Caution>;

/** Stands where figures would: what could not be had. */
export const Missing = ({ children }: { children: ReactNode }) => <Text style={TYPE.label}>{children}</Text>;

const styles = StyleSheet.create({
  row: { gap: 8, paddingTop: 14 },
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', flexWrap: 'wrap', gap: 8 },
  title: { flexShrink: 1, fontWeight: '700', color: C.ink },
  fact: { flexDirection: 'row', gap: 8 },
  factIcon: { marginTop: 3 },
  factText: { flex: 1, fontVariant: ['tabular-nums'] },
  quiet: { fontSize: 13.5, color: C.mut },
  warn: { color: C.warn },
});
