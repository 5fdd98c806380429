import { type RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import type { RouteParams } from '@/ui/appNavigation';
import { Bg } from '@/ui/Bg';
import { Empty } from '@/ui/Empty';
import { useText } from '@/ui/hooks';
import { useBackToOpener } from '@/ui/navigation';
import { C } from '@/ui/tokens';
import { useLoaded } from '@/ui/useLoaded';
import { localizeFromContract } from '../serviceReplies';
import { bookingShelf } from './bookingShelf';
import { AB, EVENT_PAGE, STATUS_COPY } from './copy';
import { EventPage } from './EventPage';
import { Frame } from './Frame';
import { RequestStatus } from './RequestStatus';

/** One event, or one request for a place. Every tap that leads here starts the page anew. */
export function ActivityScreen() {
  const { params } = useRoute<RouteProp<RouteParams, 'Activity'>>();
  useBackToOpener();
  return (
    <View style={styles.screen} testID="activity-screen">
      <Bg />
      <Page key={params?.contextId} params={params} />
    </View>
  );
}

function Page({ params }: { params: RouteParams['Activity'] }) {
  if (!params) return <Missing title={EVENT_PAGE.title} text={AB.eventGone} />;
  return params.mode === 'status' ? <KeptRequest id={params.signupId} /> : <EventPage eventId={params.eventId} />;
}

/** A request that this phone keeps. */
function KeptRequest({ id }: { id: string }) {
  const say = useText();
  const { value: requests, error } = useLoaded(bookingShelf.load);
  const request = requests?.find((item) => item.id === id);
  if (request) return <RequestStatus request={request} title={say(localizeFromContract(request.title))} />;
  return requests || error ? <Missing title={STATUS_COPY.title} text={AB.statusGone} /> : null;
}

function Missing({ title, text }: { title: typeof AB.eventGone; text: typeof AB.eventGone }) {
  const say = useText();
  return (
    <Frame title={say(title)}>
      <Empty icon="help-circle-outline" title={say(text)} />
    </Frame>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: C.bg } });
