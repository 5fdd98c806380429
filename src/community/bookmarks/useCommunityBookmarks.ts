import { useEffect } from 'react';
import { useStore } from '@/ui/hooks';
import { type BookmarkKind, communityBookmarks, refreshCommunityBookmarks, setBookmark } from './bookmarks';

/** The signed-in user's bookmarks, the same on all screens. */
export function useCommunityBookmarks() {
  const state = useStore(communityBookmarks);
  useEffect(() => void refreshCommunityBookmarks(), []);
  return {
    ...state,
    refresh: refreshCommunityBookmarks,
    has: (kind: BookmarkKind, target: string) => state.items.some((item) => item.kind === kind && item.target === target),
    set: setBookmark,
  };
}
