import { useMemo } from 'react';
import { UI } from '@/core/text/ui';
import { todokeSubmissionRevision } from '@/plan/exports/climbingPlan';
import type { TourPlan } from '@/plan/tourPlan';
import { ClosableModal } from '@/ui/ClosableModal';
import { CloseButton } from '@/ui/CloseButton';
import { useText } from '@/ui/hooks';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { PLAN_EXPORT_COPY } from './copy';
import { DraftCard } from './DraftCard';
import { FilingCard } from './FilingCard';
import { LineCard, type PlannedLine } from './LineCard';
import { useExport } from './useExport';

type PlanExportSheetProps = PlannedLine & { plan: TourPlan; onClose: () => void };

/** How a plan leaves the phone: as the draft of a climbing plan, with the places to file it, and as a line for other apps. */
export function PlanExportSheet({ plan, onClose, ...line }: PlanExportSheetProps) {
  const say = useText();
  const exporter = useExport();
  const revision = useMemo(() => todokeSubmissionRevision(plan), [plan]);
  const title = say(UI.todokeSheetTitle);
  const close = <CloseButton onPress={onClose} testID="plan-export-close" />;
  return (
    <ClosableModal name={title} animationType="slide" onClose={onClose}>
      <Page testID="plan-export" header={<ScreenHeader title={title} subtitle={say(PLAN_EXPORT_COPY.lead)} right={close} />}>
        <DraftCard plan={plan} revision={revision} exporter={exporter} />
        <FilingCard plan={plan} revision={revision} />
        <LineCard plan={plan} exporter={exporter} {...line} />
      </Page>
    </ClosableModal>
  );
}
