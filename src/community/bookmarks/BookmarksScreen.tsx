import { useIsFocused, useNavigation } from '@react-navigation/native';
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { type Area, allAreas } from '@/core/areas/areas';
import { areaStore } from '@/core/stores';
import { dialogs } from '@/platform/dialogs';
import { BackToOpener } from '@/ui/BackToOpener';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { Chip } from '@/ui/Chip';
import { Empty } from '@/ui/Empty';
import { useText } from '@/ui/hooks';
import { ListRow } from '@/ui/ListRow';
import { useBackToOpener } from '@/ui/navigation';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C } from '@/ui/tokens';
import { COMMUNITY_COPY as COPY } from '../copy';
import { FailureCard } from '../FailureCard';
import { type BookmarkKind, type CommunityBookmark, parseCourseBookmark } from './bookmarks';
import { BOOKMARK_COPY } from './copy';
import { useCommunityBookmarks } from './useCommunityBookmarks';

const KINDS: readonly BookmarkKind[] = ['event', 'course', 'activity'];

/** The peak of a route; nothing for another phone's own peaks, which are unknown here. */
function peakOf(target: string): Area | undefined {
  const areaId = parseCourseBookmark(target)?.areaId;
  return allAreas().find(({ id }) => id === areaId);
}

export function BookmarksScreen() {
  const say = useText();
  const navigation = useNavigation();
  const focused = useIsFocused();
  const { items, loading, error, offline, refresh, set } = useCommunityBookmarks();
  const [kind, setKind] = useState<BookmarkKind>('event');
  const [removed, setRemoved] = useState<string | null>(null);
  const shown = items.filter((item) => item.kind === kind);
  useBackToOpener();
  // The screen stays mounted; another phone may have added some since.
  useEffect(() => {
    if (focused) refresh();
  }, [focused, refresh]);

  function open({ target }: CommunityBookmark) {
    const opener = { from: 'Bookmarks', contextId: Date.now() } as const;
    if (kind === 'event') navigation.navigate('Activity', { mode: 'detail', eventId: target, ...opener });
    if (kind === 'activity') navigation.navigate('PublicActivities', { activityId: target, ...opener });
    const route = kind === 'course' ? parseCourseBookmark(target) : null;
    if (!route || !peakOf(target)) return;
    areaStore.set(route.areaId);
    navigation.navigate('Trips', { screen: 'Routes', params: { areaId: route.areaId, routeName: route.name, ...opener } });
  }

  async function remove(bookmark: CommunityBookmark) {
    setRemoved(bookmark.target);
    await set(bookmark, false).catch(() => void dialogs.tell(say(COPY.error)));
    setRemoved(null);
  }

  return (
    <Page testID="bookmarks-screen" header={<ScreenHeader title={say(COPY.bookmarks)} right={<BackToOpener />} />}>
      <View style={styles.chips}>
        {KINDS.map((id) => (
          <Chip key={id} label={say(BOOKMARK_COPY.kind[id])} on={id === kind} onPress={() => setKind(id)} testID={`bookmarks-${id}`} />
        ))}
      </View>
      {loading && <ActivityIndicator color={C.accent} />}
      {error && <FailureCard code={offline && error !== 'sign_in_required' ? 'offline' : error} onRetry={refresh} />}
      {!loading && shown.length === 0 && <Empty icon="bookmark-outline" title={say(COPY.empty)} />}
      {shown.map((bookmark) => (
        <Card key={bookmark.target} style={styles.card}>
          <ListRow
            first
            multiline
            icon="bookmark"
            label={bookmark.title}
            // Many mountains have a south face.
            note={[say(BOOKMARK_COPY.kind[kind]), kind === 'course' && peakOf(bookmark.target)?.name].filter(Boolean).join(' · ')}
            onPress={() => open(bookmark)}
          />
          <Btn
            kind="ghost"
            label={say(COPY.remove)}
            of={bookmark.title}
            busy={removed === bookmark.target}
            disabled={removed !== null}
            onPress={() => remove(bookmark)}
          />
        </Card>
      ))}
    </Page>
  );
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  card: { gap: 4 },
});
