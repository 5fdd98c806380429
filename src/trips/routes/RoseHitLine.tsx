import { StyleSheet, Text, View } from 'react-native';
import { type Area, sourceByKind } from '@/core/areas/areas';
import { ROSE_SECTORS, type RoseGrid } from '@/core/rose';
import { type RouteSegment, routeHitsRose } from '@/core/route';
import { BAND_NAME, UI } from '@/core/text/ui';
import { Card } from '@/ui/Card';
import FreshnessNote from '@/ui/FreshnessNote';
import { useLang, useText, useTranscriptAge } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

const MOST_CELLS = 4;

type RoseHitLineProps = { area: Area; segs: readonly RouteSegment[]; rose: RoseGrid };

/** Whether the route's steep parts fall into what the user has entered from the bulletin's rose. */
export function RoseHitLine({ area, segs, rose }: RoseHitLineProps) {
  const say = useText();
  const lang = useLang();
  const { rose: age } = useTranscriptAge(area.id);
  const { hit, max, cells } = routeHitsRose(segs, rose);
  const named = cells.slice(0, MOST_CELLS).map(({ band, sector }) => say(BAND_NAME[band]) + ROSE_SECTORS[sector]);
  const others = cells.length > MOST_CELLS ? ` +${cells.length - MOST_CELLS}` : '';
  return (
    <View style={styles.block}>
      {hit ? (
        <Card tone="danger" style={styles.hit}>
          <View style={styles.line}>
            <Icon name="compass-outline" size={16} color={C.danger} style={styles.icon} />
            <Text style={[TYPE.label, styles.text, styles.title]}>{lang === 'en' ? say(UI.roseHitEn) : say(UI.roseHitTitle) + max}</Text>
          </View>
          <Text style={TYPE.note}>{`${say(UI.roseHitSteep)}: ${named.join('・')}${others}`}</Text>
        </Card>
      ) : (
        <View style={styles.line}>
          <Icon name="checkmark" size={16} color={C.ok} style={styles.icon} />
          <Text style={[TYPE.note, styles.text]}>{say(UI.roseClear)}</Text>
        </View>
      )}
      {age.stale && <FreshnessNote f={age} lang={lang} bulletinAvailable={sourceByKind(area.sources, 'bulletin') !== null} />}
    </View>
  );
}

const styles = StyleSheet.create({
  block: { gap: 4 },
  hit: { gap: 4, padding: 12, borderRadius: R.md },
  line: { flexDirection: 'row', gap: 8 },
  icon: { marginTop: 2 },
  text: { flex: 1 },
  title: { fontWeight: '700', color: C.ink },
});
