import { useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { Picture } from '@/platform/picture';
import { useText } from '@/ui/hooks';
import { R } from '@/ui/tokens';
import { useLoaded } from '@/ui/useLoaded';
import { communityIdentity } from '../communityService';
import { COMMUNITY_COPY as COPY } from '../copy';

/** `isOwn`: a photo on the service that it may show to nobody but its author. */
export function MemoPhoto({ uri, isOwn = false }: { uri: string; isOwn?: boolean }) {
  const say = useText();
  const { value: identity, error } = useLoaded(isOwn ? communityIdentity : null);
  const headers = useMemo(() => (identity ? { authorization: `Bearer ${identity.token}` } : undefined), [identity]);
  if (isOwn && !identity && !error) return null;
  return <Picture uri={uri} headers={headers} fit="contain" label={say(COPY.photo)} style={styles.photo} />;
}

const styles = StyleSheet.create({ photo: { width: '100%', aspectRatio: 4 / 3, borderRadius: R.md } });
