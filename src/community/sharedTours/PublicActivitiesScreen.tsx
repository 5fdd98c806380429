import { type RouteProp, useIsFocused, useRoute } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { ORIGIN } from '@/backend/settings';
import { exportTourGpx } from '@/plan/exports/tourExports';
import { dialogs } from '@/platform/dialogs';
import { share } from '@/platform/share';
import type { RouteParams } from '@/ui/appNavigation';
import { Btn } from '@/ui/Btn';
import { Card, CardHead, Foot } from '@/ui/Card';
import { Chip } from '@/ui/Chip';
import { Empty } from '@/ui/Empty';
import { useText } from '@/ui/hooks';
import { isSure } from '@/ui/isSure';
import { useBackToOpener, useGoBack } from '@/ui/navigation';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { useLoaded } from '@/ui/useLoaded';
import { useOnArrival } from '@/ui/useOnArrival';
import { useCommunityBookmarks } from '../bookmarks/useCommunityBookmarks';
import { errorCode } from '../communityService';
import { COMMUNITY_COPY as COPY } from '../copy';
import { deviceDate, deviceTime } from '../deviceTime';
import { FailureCard, NextPage } from '../FailureCard';
import { useFailureAlert } from '../useFailureAlert';
import { usePages } from '../usePages';
import { deletePublicActivity, getPublicActivity, listPublicActivities, type PublicActivity } from './sharedTours';
import { TrackPreview } from './TrackPreview';

/** The tours that people have published. */
export function PublicActivitiesScreen() {
  const say = useText();
  const focused = useIsFocused();
  const { activityId, contextId, mine: startsWithMine = false } = useRoute<RouteProp<RouteParams, 'PublicActivities'>>().params ?? {};
  const [isMine, setMine] = useState(false);
  const [openedId, setOpenedId] = useState<string | null>(null);
  const goBack = useGoBack('My');
  useBackToOpener();
  const shownId = activityId ?? openedId;

  const beginWithList = () => {
    setOpenedId(null);
    setMine(startsWithMine);
  };
  useOnArrival(contextId, beginWithList, focused);

  const back = () => (activityId || !openedId ? goBack() : setOpenedId(null));
  return (
    <Page
      testID="shared-tours-screen"
      header={
        <ScreenHeader
          title={say(COPY.activities)}
          right={<Btn kind="ghost" label={say(COPY.back)} onPress={back} testID="publicactivities-back" />}
        />
      }
    >
      {shownId ? (
        <SharedTour
          key={shownId}
          id={shownId}
          inSight={focused}
          canWithdraw={isMine && !activityId}
          onWithdrawn={() => setOpenedId(null)}
        />
      ) : (
        <>
          <View style={styles.row}>
            <Chip label={say(COPY.activities)} on={!isMine} onPress={() => setMine(false)} />
            <Chip label={say(COPY.mine)} on={isMine} onPress={() => setMine(true)} testID="tours-mine" />
          </View>
          <SharedTours isMine={isMine} inSight={focused} onOpen={setOpenedId} />
        </>
      )}
    </Page>
  );
}

const kilometres = (distanceM: number): string => `${(distanceM / 1000).toFixed(1)} km`;

function SharedTours({ isMine, inSight, onOpen }: { isMine: boolean; inSight: boolean; onOpen: (id: string) => void }) {
  const say = useText();
  const load = useCallback((cursor: string | null) => listPublicActivities(isMine, cursor), [isMine]);
  const pages = usePages(inSight ? load : null);
  const { items, cursor, loading, error, reload } = pages;
  return (
    <>
      {loading && items.length === 0 && <ActivityIndicator color={C.accent} />}
      {error && !cursor && <FailureCard code={error} onRetry={reload} />}
      {items.length === 0 && !loading && !error && <Empty icon="footsteps-outline" title={say(COPY.empty)} />}
      {items.map(({ id, title, publicName, startedAt, distanceM }) => (
        <Card key={id}>
          <CardHead title={title} note={`${publicName} · ${deviceDate(startedAt)}`} />
          <Text style={[TYPE.body, styles.distance]}>{kilometres(distanceM)}</Text>
          <Btn kind="ghost" label={title} onPress={() => onOpen(id)} testID="tour-open" />
        </Card>
      ))}
      <NextPage pages={pages} />
    </>
  );
}

type SharedTourProps = { id: string; inSight: boolean; canWithdraw: boolean; onWithdrawn: () => void };

function SharedTour({ id, inSight, canWithdraw, onWithdrawn }: SharedTourProps) {
  const load = useCallback(() => getPublicActivity(id), [id]);
  const { value: tour, error, reload } = useLoaded(inSight ? load : null);
  if (error) return <FailureCard code={errorCode(error)} onRetry={reload} />;
  if (!tour) return <ActivityIndicator color={C.accent} />;
  return <TourCard tour={tour} onWithdrawn={canWithdraw ? onWithdrawn : null} />;
}

function TourCard({ tour, onWithdrawn }: { tour: PublicActivity; onWithdrawn: (() => void) | null }) {
  const say = useText();
  const { has, set } = useCommunityBookmarks();
  const { id, title, publicName, description, startedAt, distanceM, points } = tour;
  const isKept = has('activity', id);
  const tellFailure = useFailureAlert();
  const tellError = () => void dialogs.tell(say(COPY.error));

  const toggleBookmark = () => set({ kind: 'activity', target: id, title }, !isKept).catch(tellFailure);
  const shareLink = () => share.text(`${title}\n${ORIGIN}/community/activity/${id}/`).catch(tellError);
  const shareGpx = async () => (await exportTourGpx(points, startedAt, title)) || tellError();

  async function withdraw() {
    if (await isSure({ title: say(COPY.withdraw), message: title, confirm: say(COPY.withdraw) }))
      await deletePublicActivity(id).then(onWithdrawn, tellFailure);
  }

  return (
    <Card style={styles.card}>
      <CardHead title={title} note={publicName} />
      <Text style={TYPE.label}>{`${deviceTime(startedAt)} · ${kilometres(distanceM)}`}</Text>
      {points.length > 0 && <TrackPreview points={points} />}
      {description ? <Text style={TYPE.body}>{description}</Text> : null}
      <Foot style={styles.foot}>{say(COPY.unverified)}</Foot>
      <Btn
        kind="ghost"
        icon="bookmark-outline"
        label={say(isKept ? COPY.remove : COPY.bookmarks)}
        onPress={toggleBookmark}
        testID="tour-bookmark"
      />
      <Btn kind="ghost" icon="share-outline" label={say(COPY.share)} onPress={shareLink} testID="tour-link" />
      <Btn kind="ghost" icon="download-outline" label={say(COPY.download)} onPress={shareGpx} testID="tour-gpx" />
      {onWithdrawn && <Btn kind="ghost" label={say(COPY.withdraw)} onPress={withdraw} testID="tour-withdraw" />}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  card: { gap: 10 },
  distance: { marginBottom: 10 },
  foot: { marginTop: 0 },
});
