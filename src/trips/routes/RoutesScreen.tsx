import { type RouteProp, useIsFocused, useRoute } from '@react-navigation/native';
import { useCallback, useRef } from 'react';
import { ActivityIndicator, type LayoutChangeEvent, type ScrollView, StyleSheet, Text, View } from 'react-native';
import { type Area, sourceByKind } from '@/core/areas/areas';
import { UI } from '@/core/text/ui';
import { WORDS } from '@/core/text/words';
import { isTerrainAssetIntegrityError } from '@/terrain/assetError';
import { DangerPicker } from '@/trips/danger/DangerPicker';
import { TripsSegments } from '@/trips/TripsSegments';
import type { TripsRouteParams } from '@/ui/appNavigation';
import { Btn } from '@/ui/Btn';
import { Foot, SectionLabel } from '@/ui/Card';
import { Empty } from '@/ui/Empty';
import { useDanger, useSelectedArea, useText, useTranscriptAge } from '@/ui/hooks';
import { Page } from '@/ui/Page';
import { AreaPicker } from '@/ui/peakPicker/AreaPicker';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { useLoaded } from '@/ui/useLoaded';
import { ROUTES } from './copy';
import { GuideReports } from './GuideReports';
import { RouteCard } from './RouteCard';
import { loadRouteCards, NO_ROUTES, type RouteCards } from './routeCards';

/** The routes of the selected peak. Another peak begins with a screen of its own. */
export function RoutesScreen() {
  const area = useSelectedArea();
  const { areaId, routeName = null } = useRoute<RouteProp<TripsRouteParams, 'Routes'>>().params ?? {};
  return <RoutesAreaScreen key={area.id} area={area} wantedRoute={areaId === area.id ? routeName : null} />;
}

function RoutesAreaScreen({ area, wantedRoute }: { area: Area; wantedRoute: string | null }) {
  const say = useText();
  const [danger, setDanger] = useDanger(area.id);
  const age = useTranscriptAge(area.id);
  const isPublished = area.source !== 'global';
  const load = useCallback(() => loadRouteCards(area), [area]);
  const { value, error, reload } = useLoaded(useIsFocused() && isPublished ? load : null);
  const peak = isPublished ? value : NO_ROUTES;
  const { scroller, scrollTo } = useScrollOnce(peak);
  const isUnlisted = wantedRoute !== null && peak !== null && !peak.routes.some(({ name }) => name === wantedRoute);

  return (
    <Page
      testID="routes-screen"
      scroller={scroller}
      header={
        <>
          <ScreenHeader title={say(UI.routesTitle)} />
          <TripsSegments />
        </>
      }
    >
      <View style={styles.peak}>
        <Text style={[TYPE.note, styles.region]}>{area.region}</Text>
        <Text accessibilityRole="header" style={[TYPE.title, styles.name]}>
          {area.name}
        </Text>
        <AreaPicker style={styles.picker} />
        <Text style={TYPE.note}>{say(ROUTES.intro)}</Text>
      </View>
      <DangerPicker
        areaId={area.id}
        danger={danger}
        onSet={setDanger}
        age={age.danger}
        bulletinSource={sourceByKind(area.sources, 'bulletin')}
      />
      <SectionLabel>{peak ? `${say(ROUTES.compare)} · ${peak.routes.length}` : say(ROUTES.compare)}</SectionLabel>
      {isUnlisted && <Empty icon="help-circle-outline" title={say(ROUTES.unlisted)} note={wantedRoute} />}
      {peak ? (
        <RouteList area={area} peak={peak} wantedRoute={wantedRoute} onWantedLayout={scrollTo} />
      ) : error ? (
        <LoadError error={error} onRetry={reload} />
      ) : (
        <ActivityIndicator color={C.accent} style={styles.waiting} />
      )}
      <GuideReports areaId={area.id} />
    </Page>
  );
}

/** Scrolls to a card once for everything that was loaded: cards move again when one above them grows. */
function useScrollOnce(loaded: RouteCards | null) {
  const scroller = useRef<ScrollView>(null);
  const scrolledFor = useRef<RouteCards | null>(null);
  function scrollTo({ nativeEvent }: LayoutChangeEvent) {
    if (scrolledFor.current === loaded) return;
    scrolledFor.current = loaded;
    scroller.current?.scrollTo({ y: Math.max(0, nativeEvent.layout.y - 8), animated: true });
  }
  return { scroller, scrollTo };
}

type RouteListProps = {
  area: Area;
  peak: RouteCards;
  wantedRoute: string | null;
  onWantedLayout: (event: LayoutChangeEvent) => void;
};

function RouteList({ area, peak, wantedRoute, onWantedLayout }: RouteListProps) {
  const say = useText();
  const credit = peak.meta?.attribution;
  if (peak.routes.length === 0) return <Empty title={say(UI.noRoutes)} />;
  return (
    <>
      {peak.routes.map((route, index) => (
        <RouteCard
          key={route.id}
          area={area}
          peak={peak}
          route={route}
          index={index}
          onLayout={route.name === wantedRoute ? onWantedLayout : undefined}
        />
      ))}
      {credit && (
        <Foot>
          {credit.terrain}
          {credit.routes && `\n${say(UI.attrTrails)}: ${credit.routes} (Hokkaido Wilds)`}
        </Foot>
      )}
    </>
  );
}

function LoadError({ error, onRetry }: { error: unknown; onRetry: () => void }) {
  const say = useText();
  const isInvalid = isTerrainAssetIntegrityError(error);
  return (
    <>
      <Empty
        icon={isInvalid ? 'alert-circle-outline' : 'cloud-offline-outline'}
        title={say(isInvalid ? ROUTES.invalid : ROUTES.unavailable)}
      />
      <Btn kind="ghost" label={say(WORDS.retry)} testID="routes-retry" onPress={onRetry} />
    </>
  );
}

const styles = StyleSheet.create({
  peak: { gap: 6 },
  region: { color: C.accent },
  name: { fontSize: 26, lineHeight: 33 },
  picker: { alignSelf: 'flex-start', maxWidth: '100%', marginVertical: 4 },
  waiting: { paddingVertical: 64 },
});
