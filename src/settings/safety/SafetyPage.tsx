import { type ReactNode, useLayoutEffect, useRef, useState } from 'react';
import type { ScrollView } from 'react-native';
import { areaById } from '@/core/areas/areas';
import { nearestPeakAround } from '@/core/areas/facilityAreas';
import { UI } from '@/core/text/ui';
import { WORDS } from '@/core/text/words';
import { ClosableModal } from '@/ui/ClosableModal';
import { GlyphButton } from '@/ui/GlyphButton';
import { useArea, useSelectedArea, useText } from '@/ui/hooks';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import type { ReportFix } from './accidentReport';
import { EmergencyCard } from './EmergencyCard';
import { JurisdictionCard } from './JurisdictionCard';

type SafetyPageProps = {
  /** False while another screen covers it. */
  shown?: boolean;
  onBack: () => void;
  children?: ReactNode;
};

/** Whom to call, where one is and what to say. It needs no signal, no account, nothing stored and no other screen. */
export function SafetyPage({ shown = true, onBack, children }: SafetyPageProps) {
  const say = useText();
  const scroller = useRef<ScrollView>(null);
  const [fix, setFix] = useState<ReportFix | null>(null);
  const [chosenId] = useArea();
  const shownPeak = useSelectedArea();
  // The peak that the app shows at first is nobody's choice: it counts once the user is found to be there, and not on a neighbour.
  const area = areaById(chosenId) ?? (fix && nearestPeakAround(fix) === shownPeak ? shownPeak : undefined);
  // Whatever was read here last time, the numbers come first.
  useLayoutEffect(() => {
    if (shown) scroller.current?.scrollTo({ y: 0, animated: false });
  }, [shown]);

  return (
    <Page
      testID="safety-screen"
      scroller={scroller}
      header={
        <ScreenHeader
          title={say(UI.safetyTitle)}
          right={<GlyphButton icon="arrow-back" label={say(WORDS.back)} onPress={onBack} testID="safety-back" />}
        />
      }
    >
      <EmergencyCard shown={shown} area={area} fix={fix} onFix={setFix} />
      <JurisdictionCard area={area} fix={fix} />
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
