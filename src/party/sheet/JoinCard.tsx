import { StyleSheet, Text } from 'react-native';
import { Btn } from '@/ui/Btn';
import { Card, CardHead } from '@/ui/Card';
import { useStored, useText } from '@/ui/hooks';
import { C, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { PARTY_COPY as COPY } from '../copy';
import { join, type PartyError } from '../partyStore';
import { ErrorNotice } from './ErrorNotice';
import { NicknameField } from './NicknameField';
import { nickname } from './nickname';
import { PartyCode } from './PartyCode';

type JoinCardProps = { code: string; leavesOther: boolean; busy: boolean; failure: PartyError | null; onCancel: () => void };

/** Whatever way an invitation came, nobody joins without having seen this. */
export function JoinCard({ code, leavesOther, busy, failure, onCancel }: JoinCardProps) {
  const say = useText();
  const [name] = useStored(nickname);
  return (
    <Card tone="accent" style={styles.card}>
      <CardHead icon="people-outline" title={say(COPY.joinConfirm)} />
      <PartyCode code={code} testID="buddy-invite-confirm" />
      <Text style={TYPE.note}>{say(COPY.consent)}</Text>
      {leavesOther && <Text style={[TYPE.label, styles.warning]}>{say(COPY.leavesOther)}</Text>}
      <NicknameField testID="buddy-invite-name" />
      <Btn label={say(COPY.joinConfirm)} disabled={!name.trim() || busy} onPress={() => join(code, name)} testID="buddy-invite-join" />
      <ErrorNotice error={failure} />
      <Btn kind="ghost" label={say(COPY.close)} onPress={onCancel} testID="buddy-invite-cancel" />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: SPACE.gap },
  warning: { color: C.warn },
});
