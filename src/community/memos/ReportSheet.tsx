import { useState } from 'react';
import { dialogs } from '@/platform/dialogs';
import { Btn } from '@/ui/Btn';
import { Field } from '@/ui/Field';
import { useText } from '@/ui/hooks';
import { COMMUNITY_COPY as COPY } from '../copy';
import { FormModal } from '../FormModal';
import { useFailureAlert } from '../useFailureAlert';
import { reportFieldMemo } from './fieldMemos';

/** Tells the service what is wrong with somebody's memo. */
export function ReportSheet({ memoId, onClose }: { memoId: string; onClose: () => void }) {
  const say = useText();
  const [reason, setReason] = useState('');
  const [busy, setBusy] = useState(false);
  const tellFailure = useFailureAlert();

  async function send() {
    setBusy(true);
    try {
      await reportFieldMemo(memoId, reason);
      onClose();
      void dialogs.tell(say(COPY.reportSent));
    } catch (error) {
      void tellFailure(error);
    }
    setBusy(false);
  }

  return (
    <FormModal
      title={say(COPY.report)}
      testID="memo-report-sheet"
      right={<Btn kind="ghost" label={say(COPY.cancel)} onPress={onClose} />}
      onClose={onClose}
    >
      <Field
        label={say(COPY.report)}
        value={reason}
        multiline
        maxLength={500}
        editable={!busy}
        onChangeText={setReason}
        testID="report-reason"
      />
      <Btn label={say(COPY.report)} busy={busy} disabled={!reason.trim()} onPress={send} testID="report-send" />
    </FormModal>
  );
}
