import type { ReactNode } from 'react';
import { UI } from '@/core/text/ui';
import { WORDS } from '@/core/text/words';
import { ClosableModal } from '@/ui/ClosableModal';
import { GlyphButton } from '@/ui/GlyphButton';
import { useText } from '@/ui/hooks';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { EmergencyCard } from './EmergencyCard';
import { JurisdictionCard } from './JurisdictionCard';

/** Whom to call, where one is and what to say. It needs no signal, no account, nothing stored and no other screen. */
export function SafetyPage({ onBack, children }: { onBack: () => void; children?: ReactNode }) {
  const say = useText();
  return (
    <Page
      testID="safety-screen"
      header={
        <ScreenHeader
          title={say(UI.safetyTitle)}
          right={<GlyphButton icon="arrow-back" label={say(WORDS.back)} onPress={onBack} testID="safety-back" />}
        />
      }
    >
      <EmergencyCard />
      <JurisdictionCard />
      {children}
    </Page>
  );
}

/** For where something keeps the user from the app's screens. */
export function SafetyModal({ onClose }: { onClose: () => void }) {
  return (
    <ClosableModal name={useText()(UI.safetyTitle)} statusBarTranslucent navigationBarTranslucent onClose={onClose}>
      <SafetyPage onBack={onClose} />
    </ClosableModal>
  );
}
