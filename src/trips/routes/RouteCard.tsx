import { useNavigation } from '@react-navigation/native';
import { memo } from 'react';
import { type LayoutChangeEvent, StyleSheet, Text, View } from 'react-native';
import { ORIGIN } from '@/backend/settings';
import { BookmarkButton } from '@/community/bookmarks/BookmarkButton';
import { courseBookmarkTarget } from '@/community/bookmarks/bookmarks';
import type { Area } from '@/core/areas/areas';
import { finite, roundHalfUp, twoDigits } from '@/core/numbers';
import { ATES_COLOR } from '@/core/ratings';
import { type TerrainTrust, trustNote } from '@/core/trust';
import type { TripsNavigation } from '@/ui/appNavigation';
import { Btn } from '@/ui/Btn';
import { Card } from '@/ui/Card';
import { CaveatNote } from '@/ui/FreshnessNote';
import { useRose, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { openPage } from '@/ui/openPage';
import { PressScale } from '@/ui/PressScale';
import type { MapRouteContext } from '@/ui/routeContext';
import { StatGrid, StatMini } from '@/ui/Stats';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { AskGuide } from './AskGuide';
import { ROUTE } from './copy';
import { RoseHitLine } from './RoseHitLine';
import { RouteFigure } from './RouteFigure';
import type { RouteCardData, RouteCards } from './routeCards';
import { SegBar } from './SegBar';

type RouteCardProps = {
  area: Area;
  peak: RouteCards;
  route: RouteCardData;
  /** The route's place in the peak's list. */
  index: number;
  onLayout?: (event: LayoutChangeEvent) => void;
};

/** One route as its peak publishes it, and the ways from here to its plan, the map and a guide. */
export const RouteCard = memo(function RouteCard({ area, peak, route, index, onLayout }: RouteCardProps) {
  const say = useText();
  const navigation = useNavigation<TripsNavigation<'Routes'>>();
  const [rose] = useRose(area.id);
  const { id, name, title, segs, trust, fig } = route;

  function leaveFor(screen: 'Today' | 'Map') {
    const handoff: MapRouteContext = { areaId: area.id, routeIndex: index, routeName: name, contextId: Date.now() };
    // Who comes back finds this card again.
    navigation.setParams({ areaId: area.id, routeName: name, contextId: handoff.contextId });
    navigation.navigate(screen, handoff);
  }

  return (
    <View testID={`route-card-${index}`} onLayout={onLayout}>
      <Card style={styles.card}>
        <View>
          <Text style={[TYPE.caps, styles.overline]}>{`${area.name} · ${say(ROUTE.route)} ${twoDigits(index + 1)}`}</Text>
          <Text accessibilityRole="header" style={[TYPE.heading, styles.title]}>
            {title}
          </Text>
        </View>
        <BookmarkButton item={{ kind: 'course', target: courseBookmarkTarget(area.id, name), title: name }} style={styles.bookmark} />
        {fig && (
          <RouteFigure
            figure={fig}
            areaId={area.id}
            metric={peak.meta?.metric ?? null}
            localPath={peak.reliefPath}
            segs={segs}
            accessibilityLabel={`${say(ROUTE.figure)}: ${title}`}
          />
        )}
        <Figures {...route} />
        {trust.ok ? <SegBar segs={segs} rose={rose} /> : <TrustLine trust={trust} />}
        {trust.ok && rose && <RoseHitLine area={area} segs={segs} rose={rose} />}
        <View style={styles.foot}>
          <Ates {...route} />
          <PressScale accessibilityRole="link" onPress={() => openPage(`${ORIGIN}/routes/${id}/`)} style={styles.source}>
            <Text style={[TYPE.note, styles.sourceText]}>{say(ROUTE.details)}</Text>
            <Icon name="chevron-forward" size={13} />
          </PressScale>
        </View>
        <View style={styles.buttons}>
          <Btn
            icon="calendar-outline"
            label={say(ROUTE.plan)}
            of={title}
            testID={`route-plan-${index}`}
            onPress={() => leaveFor('Today')}
            style={styles.button}
          />
          <Btn
            kind="ghost"
            icon="map-outline"
            label={say(ROUTE.map)}
            of={title}
            testID={`route-map-${index}`}
            onPress={() => leaveFor('Map')}
            style={styles.button}
          />
        </View>
        <AskGuide areaId={area.id} routeId={id} />
      </Card>
    </View>
  );
});

const NOT_SHOWN = '—';

/** Faulty terrain leaves only the length, which does not come from it. */
function Figures({ trust, fig, length, vertical, maxSlope, medSlope, aspect }: RouteCardData) {
  const say = useText();
  const trusted = <Value extends string | number>(value: Value | null | undefined, unit: string) =>
    trust.ok && value != null ? `${value}${unit}` : NOT_SHOWN;
  const lengthM = finite(length);
  return (
    <StatGrid columns={3}>
      <StatMini k={say(ROUTE.ascent)} v={fig ? `↑${fig.ascentM} m` : trusted(vertical, ' m')} />
      <StatMini k={say(ROUTE.descent)} v={fig ? `↓${fig.descentM} m` : NOT_SHOWN} />
      <StatMini k={say(ROUTE.distance)} v={lengthM === null ? NOT_SHOWN : `${roundHalfUp(lengthM / 1000, 1).toFixed(1)} km`} />
      <StatMini k={say(ROUTE.steepest)} v={trusted(maxSlope, '°')} />
      <StatMini k={say(ROUTE.median)} v={trusted(medSlope, '°')} />
      <StatMini k={say(ROUTE.aspect)} v={trusted(aspect, '')} />
    </StatGrid>
  );
}

/** Says what is withheld, and why. */
function TrustLine({ trust }: { trust: TerrainTrust }) {
  const say = useText();
  const note = trustNote(trust);
  return note && <CaveatNote icon="alert-circle-outline" text={say(note)} />;
}

/** The terrain class is the same word in every language. */
function Ates({ trust, ates = 'complex' }: RouteCardData) {
  return (
    <View style={styles.ates}>
      {trust.ok && <View style={[styles.dot, { backgroundColor: ATES_COLOR[ates] }]} />}
      <Text style={[TYPE.note, styles.atesText]}>
        {trust.ok ? `ATES: ${ates.charAt(0).toUpperCase()}${ates.slice(1)} (estimate)` : `ATES: ${NOT_SHOWN}`}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  overline: { color: C.accent },
  title: { fontSize: 20, lineHeight: 27 },
  bookmark: { alignSelf: 'flex-start' },
  foot: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', justifyContent: 'space-between', columnGap: 12 },
  ates: { flexDirection: 'row', alignItems: 'center', gap: 7, maxWidth: '100%' },
  atesText: { flexShrink: 1 },
  dot: { width: 9, height: 9, borderRadius: 5 },
  source: { flexDirection: 'row', alignItems: 'center', gap: 3, minHeight: 44 },
  sourceText: { color: C.accent },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  button: { flexGrow: 1, maxWidth: '100%', paddingHorizontal: 10 },
});
