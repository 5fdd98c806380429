import { StyleSheet, Text, View } from 'react-native';
import { BookmarkButton } from '@/community/bookmarks/BookmarkButton';
import { links } from '@/platform/links';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { useLang, useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { ACTIVITIES_COPY as COPY } from './copy';
import { formatEventWhen, type GuideEvent, kindLabel, priceLabel } from './events/guideEvent';
import { ACTIVITY_BOOKING_READY } from './origins';

/** An event in the list. What is signed up for elsewhere opens there. */
export function EventCard({ event, onOpen }: { event: GuideEvent; onOpen: (event: GuideEvent) => void }) {
  const lang = useLang();
  const say = useText();
  const { when, relative } = formatEventWhen(event, lang, Date.now());
  const { mode, url } = event.signup;
  const opensHere = (ACTIVITY_BOOKING_READY && mode === 'request') || !url;
  const openWeb = (address: string) => links.openWeb(address).catch(() => {});
  const title = say(event.title) || event.id;
  return (
    <Card style={styles.card}>
      <View style={styles.line}>
        <Text style={[TYPE.caps, styles.kind]}>{say(kindLabel(event.kind))}</Text>
        {relative ? <Text style={TYPE.note}>{relative}</Text> : null}
      </View>
      <Text accessibilityRole="header" style={TYPE.heading}>
        {title}
      </Text>
      {say(event.guideName) ? <Text style={TYPE.note}>{say(event.guideName)}</Text> : null}
      <Text style={TYPE.label}>{when}</Text>
      {event.placeName ? <Text style={TYPE.note}>{event.placeName}</Text> : null}
      <View style={styles.line}>
        <Text style={[TYPE.note, styles.price]}>{priceLabel(event, lang)}</Text>
        {event.spotsLeft !== null && <Text style={TYPE.note}>{say(COPY.left, event.spotsLeft)}</Text>}
      </View>
      <View style={styles.buttons}>
        <Btn
          label={say(mode === 'none' ? COPY.details : COPY.request)}
          of={title}
          onPress={() => (opensHere ? onOpen(event) : openWeb(url))}
          style={styles.half}
          testID={`event-open-${event.id}`}
        />
        {event.icsUrl ? (
          <Btn kind="ghost" label={say(COPY.addToCalendar)} of={title} onPress={() => openWeb(event.icsUrl)} style={styles.half} />
        ) : null}
        <BookmarkButton item={{ kind: 'event', target: event.id, title }} style={styles.half} />
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 6 },
  line: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', columnGap: 12 },
  kind: { color: C.accent },
  price: { flexShrink: 1 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginTop: 8 },
  half: { flexGrow: 1 },
});
