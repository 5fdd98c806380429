import { useEffect, useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { backendClient } from '@/backend/client';
import { BACKEND_CLIENT_KEY, BACKEND_URL } from '@/backend/settings';
import { request } from '@/platform/http';
import { AccountCard, type AccountCardProps } from '@/settings/account/AccountCard';
import { useVerifiedAccount, type VerifiedAccount } from '@/settings/account/useVerifiedAccount';
import { PROFILE_COPY as COPY } from '@/settings/copy';
import { LanguageChoice } from '@/settings/LanguageChoice';
import { BackToOpener } from '@/ui/BackToOpener';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { Field } from '@/ui/Field';
import { useStore, useText } from '@/ui/hooks';
import { useBackToOpener } from '@/ui/navigation';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { TYPE } from '@/ui/type';
import { type AccountSession, NAME_MAX_LENGTH, saveDisplayName } from './displayName';
import { createNameForm } from './nameForm';

export function ProfileScreen(account: AccountCardProps) {
  const say = useText();
  const verified = useVerifiedAccount();
  useBackToOpener();
  return (
    <Page testID="profile-screen" header={<ScreenHeader title={say(COPY.title)} right={<BackToOpener />} />}>
      <NameCard account={verified} />
      <AccountCard {...account} />
      <LanguageChoice />
    </Page>
  );
}

/** Only whoever is signed in has a name that others see. */
function NameCard({ account: { user, reload } }: { account: VerifiedAccount }) {
  const say = useText();
  const [form] = useState(() => createNameForm({ save, reload }));
  const { name, busy, outcome } = useStore(form);
  useEffect(() => form.follow(user), [form, user]);
  if (!user || user.anonymous) return null;

  return (
    <Card style={styles.card}>
      <Field label={say(COPY.name)} value={name} maxLength={NAME_MAX_LENGTH} onChangeText={form.type} testID="display-name" />
      <Btn label={say(COPY.save)} busy={busy} disabled={!name.trim()} onPress={form.submit} testID="save-name" />
      {outcome && (
        <Text accessibilityLiveRegion="polite" style={TYPE.note}>
          {say(COPY[outcome])}
        </Text>
      )}
    </Card>
  );
}

async function save(expectedId: string, name: string): Promise<string> {
  const input = { expectedId, name, origin: BACKEND_URL, key: BACKEND_CLIENT_KEY, fetchImpl: request, session: currentAccountSession };
  return (await saveDisplayName(input)).name;
}

async function currentAccountSession(): Promise<AccountSession | null> {
  const session = await backendClient.currentSession();
  return session && { id: session.user.id, token: session.access_token, anonymous: session.user.is_anonymous === true };
}

const styles = StyleSheet.create({ card: { gap: 14 } });
