import { PARTY_COPY as COPY } from '@/party/copy';
import { NAME_MAX_LENGTH } from '@/party/presence';
import { Field } from '@/ui/Field';
import { useStored, useText } from '@/ui/hooks';
import { nickname } from './nickname';

/** The one name for every way into a party. */
export function NicknameField({ testID }: { testID?: string }) {
  const [name, setName] = useStored(nickname);
  return <Field label={useText()(COPY.namePh)} value={name} onChangeText={setName} maxLength={NAME_MAX_LENGTH} testID={testID} />;
}
