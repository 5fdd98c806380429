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

/**
 * One event, or one request for a place: `mode` "status" shows the request `signupId` of this phone, "detail" the event `eventId`. A
 * new `contextId` starts the page anew.
 */
export function ActivityScreen() {
  const { mode, eventId, signupId, contextId } = useRoute<RouteProp<RouteParams>>().params ?? {};
  useBackToOpener('Activity');
  return (
    <View style={styles.screen} testID="activity-screen">
      <Bg />
      <Page
        key={[mode, eventId, signupId, contextId].join('|')}
        eventId={typeof eventId === 'string' ? eventId : ''}
        signupId={mode === 'status' && typeof signupId === 'string' ? signupId : ''}
      />
    </View>
  );
}

function Page({ eventId, signupId }: { eventId: string; signupId: string }) {
  if (signupId) return <KeptRequest id={signupId} />;
  return eventId ? <EventPage eventId={eventId} /> : <Missing title={EVENT_PAGE.title} text={AB.eventGone} />;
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
