import { StyleSheet, Text } from 'react-native';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { useText } from '@/ui/hooks';
import { useOpenAccount } from '@/ui/navigation';
import { TYPE } from '@/ui/type';
import { COMMUNITY_COPY as COPY } from './copy';
import type { usePages } from './usePages';

const LINES = { sign_in_required: COPY.signIn, not_found: COPY.notFound, offline: COPY.offline };

/** Why a list is missing or old, and the way out. "offline" stands for a list that was kept from earlier. */
export function FailureCard({ code, onRetry }: { code: string; onRetry: () => void }) {
  const say = useText();
  const openAccount = useOpenAccount();
  const line = Object.hasOwn(LINES, code) ? LINES[code as keyof typeof LINES] : COPY.error;
  return (
    <Card tone={code === 'sign_in_required' ? undefined : 'warn'} style={styles.card}>
      <Text style={TYPE.body}>{say(line)}</Text>
      {code === 'sign_in_required' ? (
        <Btn kind="ghost" label={say(COPY.signInSettings)} onPress={openAccount} testID="community-sign-in" />
      ) : (
        <Btn kind="ghost" icon="refresh" label={say(COPY.retry)} onPress={onRetry} testID="community-retry" />
      )}
    </Card>
  );
}

type NextPageProps = { pages: Pick<ReturnType<typeof usePages>, 'cursor' | 'error' | 'loading' | 'loadMore'> };

/** Below a list that goes on. What stands in the way of its next page is said there, where the user is. */
export function NextPage({ pages: { cursor, error, loading, loadMore } }: NextPageProps) {
  const say = useText();
  if (!cursor) return null;
  if (error) return <FailureCard code={error} onRetry={loadMore} />;
  return <Btn label={say(COPY.more)} busy={loading} onPress={loadMore} testID="community-more" />;
}

const styles = StyleSheet.create({ card: { gap: 12 } });
