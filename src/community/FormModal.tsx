import type { ReactNode } from 'react';
import { ClosableModal } from '@/ui/ClosableModal';
import { Page } from '@/ui/Page';
import { useReducedMotion } from '@/ui/reducedMotion';
import { ScreenHeader } from '@/ui/ScreenHeader';

type FormModalProps = { title: string; right: ReactNode; onClose: () => void; children: ReactNode; testID: string };

/** Something to be written, over the whole screen. */
export function FormModal({ title, right, onClose, children, testID }: FormModalProps) {
  const reduced = useReducedMotion();
  return (
    <ClosableModal name={title} animationType={reduced ? 'none' : 'slide'} statusBarTranslucent navigationBarTranslucent onClose={onClose}>
      <Page testID={testID} header={<ScreenHeader title={title} right={right} />}>
        {children}
      </Page>
    </ClosableModal>
  );
}
