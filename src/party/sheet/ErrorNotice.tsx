import { PARTY_ERRORS } from '@/party/copy';
import type { PartyError } from '@/party/partyStore';
import { useText } from '@/ui/hooks';
import { Notice } from '@/ui/Notice';

export function ErrorNotice({ error }: { error: PartyError | null }) {
  const say = useText();
  return error && <Notice icon="alert-circle-outline" text={say(PARTY_ERRORS[error])} announced />;
}
