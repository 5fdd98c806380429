import { useNavigation, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { dialogs } from '@/platform/dialogs';
import type { AnyRoute } from '@/ui/appNavigation';
import { Btn } from '@/ui/Btn';
import { useText } from '@/ui/hooks';
import { errorCode } from '../communityService';
import { COMMUNITY_COPY } from '../copy';
import type { NewBookmark } from './bookmarks';
import { BOOKMARK_COPY as COPY } from './copy';
import { useCommunityBookmarks } from './useCommunityBookmarks';

/** Keeps something for later, or lets it go. */
export function BookmarkButton({ item, style }: { item: NewBookmark; style?: StyleProp<ViewStyle> }) {
  const say = useText();
  const navigation = useNavigation();
  const { name: from } = useRoute<AnyRoute>();
  const { has, set } = useCommunityBookmarks();
  const [busy, setBusy] = useState(false);
  const saved = has(item.kind, item.target);

  async function toggle() {
    setBusy(true);
    try {
      await set(item, !saved);
    } catch (error) {
      if (errorCode(error) === 'sign_in_required') void offerSignIn();
      else void dialogs.tell(say(COPY.notSaved), say(COPY.checkConnection));
    } finally {
      setBusy(false);
    }
  }

  async function offerSignIn() {
    const answer = await dialogs.ask({
      title: say(COPY.signInToSave),
      message: say(COPY.syncs),
      buttons: [
        { id: 'cancel', label: say(COMMUNITY_COPY.cancel), style: 'cancel' },
        { id: 'signIn', label: say(COMMUNITY_COPY.signInButton) },
      ],
    });
    if (answer === 'signIn') navigation.navigate('Profile', { from, contextId: Date.now() });
  }

  return (
    <Btn
      kind="ghost"
      icon={saved ? 'bookmark' : 'bookmark-outline'}
      label={say(saved ? COMMUNITY_COPY.saved : COMMUNITY_COPY.save)}
      of={item.title}
      busy={busy}
      onPress={toggle}
      style={style}
      testID={`bookmark-${item.kind}`}
    />
  );
}
