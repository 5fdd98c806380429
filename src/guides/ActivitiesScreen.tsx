import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { RouteParams } from '@/ui/appNavigation';
import { SectionLabel } from '@/ui/Card';
import { Empty } from '@/ui/Empty';
import { useActivityRefresh } from '@/ui/foregroundRefresh';
import { useSelectedArea, useStore, useText } from '@/ui/hooks';
import { Page } from '@/ui/Page';
import { PressScale } from '@/ui/PressScale';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C, R, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { useOnArrival } from '@/ui/useOnArrival';
import { BoardListView } from './BoardListView';
import { ACTIVITIES_COPY as COPY, GUIDES_COPY } from './copy';
import { EventCard } from './EventCard';
import { bookingShelf, refreshRequests } from './events/bookingShelf';
import { TestBuildBanner } from './events/parts';
import { GuideList } from './GuideList';
import { eventsForTerrain } from './guideBoard';
import { GuideSlotsSection } from './openings/GuideSlotsSection';
import { useGuideWeek } from './openings/useGuideWeek';
import { ACTIVITY_BOOKING_READY } from './origins';
import { RequestList } from './RequestList';
import { guideServiceAreaForTerrain } from './serviceAreas';
import { useGuideBoard } from './useGuideBoard';

const SECTIONS = ['events', 'guides', 'bookings'] as const;
type Section = (typeof SECTIONS)[number];

/** What guides offer, who they are, and what the user has asked them for. `section` opens one of the three. */
export function ActivitiesScreen() {
  const say = useText();
  const navigation = useNavigation();
  const { section: asked, contextId } = useRoute<RouteProp<RouteParams, 'Activities'>>().params ?? {};
  const [section, setSection] = useState<Section>('events');
  const { id: areaId } = useSelectedArea();
  const board = useGuideBoard();
  const week = useGuideWeek();
  const requests = useStore(bookingShelf);
  useActivityRefresh(refreshRequests, ACTIVITY_BOOKING_READY);

  useOnArrival(contextId, () => {
    if (asked) setSection(asked);
  });

  const opener = () => ({ from: 'Activities', contextId: Date.now() }) as const;
  const serviceArea = guideServiceAreaForTerrain(areaId) ?? 'all';
  const labels: Record<Section, string> = {
    events: say(COPY.events),
    guides: say(GUIDES_COPY.title),
    bookings: say(COPY.requests) + (requests.length > 0 ? ` (${requests.length})` : ''),
  };

  return (
    <Page
      refresh={() => Promise.all([board.refresh(), week.refresh(), bookingShelf.load()])}
      header={
        <>
          <ScreenHeader title={say(COPY.title)} subtitle={say(COPY.subtitle)} />
          <View accessibilityRole="tablist" style={styles.sections}>
            {SECTIONS.map((name) => (
              <PressScale
                key={name}
                accessibilityRole="tab"
                selected={name === section}
                onPress={() => setSection(name)}
                testID={`section-${name}`}
                style={[styles.section, name === section && styles.sectionOn]}
              >
                <Text style={[TYPE.note, styles.label, name === section && styles.labelOn]}>{labels[name]}</Text>
              </PressScale>
            ))}
          </View>
        </>
      }
    >
      <TestBuildBanner />
      {section === 'events' && (
        <>
          <GuideSlotsSection
            key={serviceArea}
            week={week}
            initialArea={serviceArea}
            onSlot={(slot) => navigation.navigate('GuideSlot', { slot, ...opener() })}
            onWish={(date, area) => navigation.navigate('GuideWish', { date, area, ...opener() })}
          />
          <SectionLabel>{say(COPY.events)}</SectionLabel>
          <BoardListView list={board.value?.events ?? null} refreshing={board.refreshing} onRetry={board.refresh} copy={COPY}>
            {(events) => {
              const coming = eventsForTerrain(events, '', Date.now());
              if (coming.length === 0) return <Empty icon="calendar-outline" title={say(COPY.noEvents)} />;
              return coming.map((event) => (
                <EventCard
                  key={event.id}
                  event={event}
                  onOpen={({ id }) => navigation.navigate('Activity', { mode: 'detail', eventId: id, ...opener() })}
                />
              ));
            }}
          </BoardListView>
        </>
      )}
      {section === 'guides' && <GuideList board={board} referral={{ terrainId: areaId }} />}
      {section === 'bookings' && ACTIVITY_BOOKING_READY && (
        <RequestList
          requests={requests}
          onOpen={(signupId) => navigation.navigate('Activity', { mode: 'status', signupId, ...opener() })}
        />
      )}
    </Page>
  );
}

const styles = StyleSheet.create({
  sections: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginBottom: SPACE.gap, paddingHorizontal: SPACE.side },
  section: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 46,
    paddingVertical: 8,
    paddingHorizontal: 8,
    borderRadius: R.md,
    backgroundColor: C.surface,
  },
  sectionOn: { backgroundColor: C.sel },
  label: { textAlign: 'center', fontWeight: '600', color: C.body },
  labelOn: { color: C.selInk },
});
