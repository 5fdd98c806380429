import { type ReactNode, useRef, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from 'react-native';
import { WORDS } from '@/core/text/words';
import { useText } from '@/ui/hooks';
import { Sheet } from '@/ui/Sheet';
import { C, R, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { SafetyModal } from '../safety/SafetyPage';
import { SafetyStrip } from '../safety/SafetyStrip';

// What both ways of leaving are made of.

type DeletionSheetProps = {
  title: string;
  /** Null while the sheet has to stay. */
  onClose: (() => void) | null;
  /** From then on the user is shown what comes of it, which stands at the end. */
  begun: boolean;
  children: ReactNode;
};

export function DeletionSheet({ title, onClose, begun, children }: DeletionSheetProps) {
  const say = useText();
  const scroller = useRef<ScrollView>(null);
  const [showsSafety, setShowsSafety] = useState(false);
  return (
    <Sheet title={title} closeLabel={say(WORDS.close)} onClose={onClose}>
      <ScrollView
        ref={scroller}
        keyboardShouldPersistTaps="handled"
        onContentSizeChange={() => begun && scroller.current?.scrollToEnd()}
        style={styles.scroller}
        contentContainerStyle={styles.content}
      >
        {children}
      </ScrollView>
      {!onClose && <SafetyStrip onPress={() => setShowsSafety(true)} />}
      {showsSafety && <SafetyModal onClose={() => setShowsSafety(false)} />}
    </Sheet>
  );
}

export const Paragraph = ({ children }: { children: string }) => <Text style={styles.paragraph}>{children}</Text>;

export const Heading = ({ children }: { children: string }) => (
  <Text accessibilityRole="header" style={[TYPE.heading, styles.heading]}>
    {children}
  </Text>
);

const TONES = {
  warn: { color: C.warn, backgroundColor: C.warnTint },
  danger: { color: C.dangerInk, backgroundColor: C.dangerTint },
  accent: { color: C.accent, backgroundColor: C.accentTint },
};

export function Notice({ tone, children }: { tone: keyof typeof TONES; children: string }) {
  const { color, backgroundColor } = TONES[tone];
  return (
    <View style={[styles.notice, { backgroundColor }]}>
      <Text accessibilityLiveRegion="polite" style={[styles.noticeText, { color }]}>
        {children}
      </Text>
    </View>
  );
}

export const Progress = ({ children }: { children: string }) => (
  <View style={styles.progress}>
    <ActivityIndicator size="small" color={C.accent} />
    <Text accessibilityLiveRegion="polite" style={styles.progressText}>
      {children}
    </Text>
  </View>
);

/** Side by side where there is room; each button takes its share of the row. */
export const SHARE = { flexGrow: 1, maxWidth: '100%' } as const;
export const Buttons = ({ children }: { children: ReactNode }) => <View style={styles.buttons}>{children}</View>;

const styles = StyleSheet.create({
  scroller: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 12, paddingHorizontal: SPACE.side, paddingBottom: 20 },
  paragraph: { fontSize: 14.5, lineHeight: 21, color: C.body },
  heading: { marginTop: 8 },
  notice: { padding: 13, borderRadius: R.md },
  noticeText: { fontSize: 14.5, lineHeight: 21, fontWeight: '600' },
  progress: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  progressText: { flex: 1, fontSize: 15, lineHeight: 22, color: C.ink },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
});
