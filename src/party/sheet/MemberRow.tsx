import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { haversine } from '@/core/geo';
import { roundHalfUp } from '@/core/numbers';
import type { Say } from '@/core/text/text';
import { hasArrived } from '@/party/arrivals';
import { PARTY_COPY as COPY } from '@/party/copy';
import { type BuddyMember, type BuddyPresence, MEET_COLOUR, type MeetPoint, placeOf } from '@/party/presence';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';

type MemberRowProps = {
  member: BuddyMember;
  /** Whoever looks; without them there is no distance. */
  self: BuddyMember | undefined;
  meet: MeetPoint | null;
};

/** With large text, the marks find no room beside this and go below. */
const TEXTS_WIDTH = 110;

export function MemberRow({ member, self, meet }: MemberRowProps) {
  const say = useText();
  const { fontScale } = useWindowDimensions();
  const { presence, isSelf, color, staleness } = member;
  const at = placeOf(presence);
  const from = !isSelf && self ? placeOf(self.presence) : null;
  return (
    <View accessible style={[styles.row, staleness === 'gone' && styles.gone]}>
      <View style={[styles.dot, { backgroundColor: color }]} />
      <View style={styles.parts}>
        <View style={[styles.texts, { flexBasis: TEXTS_WIDTH * fontScale }]}>
          <Text numberOfLines={1} style={[TYPE.label, styles.name]}>
            {isSelf ? `${presence.name} · ${say(COPY.you)}` : presence.name}
          </Text>
          <Text style={[TYPE.note, staleness === 'stale' && styles.stale]}>{at ? statusOf(presence, say) : say(COPY.noPos)}</Text>
        </View>
        <View style={styles.marks}>
          {meet && hasArrived(member, meet) && (
            <View style={styles.arrived}>
              <Icon name="flag" size={13} color="#17232f" />
              <Text maxFontSizeMultiplier={1.3} style={styles.arrivedText}>
                {say(COPY.meetArrived)}
              </Text>
            </View>
          )}
          {at && from && <Text style={styles.distance}>{wayText(haversine(from, at))}</Text>}
        </View>
      </View>
    </View>
  );
}

function statusOf({ ts, ele, battery }: BuddyPresence, say: Say): string {
  const minutes = Math.floor((Date.now() - ts) / 60_000);
  return [
    minutes < 1 ? say(COPY.justNow) : say(COPY.minAgo, minutes),
    ele !== null && `${roundHalfUp(ele)} m`,
    battery !== null && `${roundHalfUp(battery * 100)}%`,
  ]
    .filter(Boolean)
    .join(' · ');
}

export const wayText = (metres: number): string => (metres < 1000 ? `${roundHalfUp(metres)} m` : `${(metres / 1000).toFixed(1)} km`);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 9 },
  gone: { opacity: 0.45 },
  dot: { width: 14, height: 14, borderRadius: R.pill },
  parts: { flex: 1, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12, rowGap: 4 },
  texts: { flexGrow: 1, flexShrink: 1 },
  marks: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { fontWeight: '600', color: C.ink },
  stale: { color: C.warn },
  arrived: { flexDirection: 'row', alignItems: 'center', gap: 4, paddingHorizontal: 9, borderRadius: R.pill, backgroundColor: MEET_COLOUR },
  arrivedText: { fontSize: 13, lineHeight: 24, fontWeight: '700', color: '#17232f' },
  distance: { fontSize: 16, lineHeight: 22, fontWeight: '700', fontVariant: ['tabular-nums'], color: C.ink },
});
