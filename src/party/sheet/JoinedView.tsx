import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { coordinatesText, haversine } from '@/core/geo';
import { PARTY_COPY as COPY } from '@/party/copy';
import type { BuddyGroup } from '@/party/partyService';
import { type BuddyState, leave, setBgShare, setMeet, setPositionSharing } from '@/party/partyStore';
import { type BuddyMember, MEET_COLOUR, type MeetPoint, placeOf } from '@/party/presence';
import { links } from '@/platform/links';
import { Btn } from '@/ui/Btn';
import { Card, CardHead } from '@/ui/Card';
import { useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { Notice } from '@/ui/Notice';
import { SwitchRow } from '@/ui/SwitchRow';
import { C, R, SPACE } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { InviteCard } from './InviteCard';
import { MemberRow, wayText } from './MemberRow';

type JoinedViewProps = { party: BuddyState; group: BuddyGroup; nowMs: number; onOpenMap?: () => void };

export function JoinedView({ party, group, nowMs, onOpenMap }: JoinedViewProps) {
  const say = useText();
  const { members, meet, sharing, bgShare, shareEnabled } = party;
  const self = members.find(({ isSelf }) => isSelf);
  return (
    <>
      <InviteCard title={group.name || say(COPY.title)} party={group} nowMs={nowMs}>
        <View style={styles.status}>
          <View style={[styles.dot, sharing && styles.dotOn]} />
          <Text style={TYPE.label}>{say(sharing ? COPY.sharingOn : COPY.sharingOff)}</Text>
        </View>
      </InviteCard>
      {onOpenMap && <Btn icon="map-outline" label={say(COPY.openMap)} onPress={onOpenMap} testID="buddy-open-map" />}
      <MeetingPoint meet={meet} self={self} />
      <PositionSharing {...party} />
      <Card>
        <SwitchRow
          label={say(COPY.bgH)}
          note={say(bgShare ? COPY.bgOn : COPY.bgOff)}
          on={bgShare}
          onChange={setBgShare}
          disabled={!shareEnabled}
          testID="buddy-background-sharing"
        />
      </Card>
      {members.length > 0 && (
        <Card>
          <CardHead title={`${say(COPY.members)} · ${members.length}`} />
          {[...members]
            .sort((a, b) => Number(b.isSelf) - Number(a.isSelf))
            .map((member) => (
              <MemberRow key={member.key} member={member} self={self} meet={meet} />
            ))}
        </Card>
      )}
      <Btn kind="ghost" icon="exit-outline" label={say(COPY.leaveBtn)} onPress={leave} testID="buddy-leave" />
    </>
  );
}

function MeetingPoint({ meet, self }: { meet: MeetPoint | null; self: BuddyMember | undefined }) {
  const say = useText();
  const here = self ? placeOf(self.presence) : null;
  return (
    <Card style={styles.card}>
      <CardHead title={say(COPY.meetH)} />
      {meet ? (
        <>
          <View style={styles.meet}>
            <Icon name="flag" size={18} color={MEET_COLOUR} />
            <Text selectable style={[TYPE.label, styles.place]}>
              {coordinatesText(meet)}
            </Text>
            {here && <Text style={[TYPE.label, styles.way]}>{wayText(haversine(here, meet))}</Text>}
          </View>
          <Text style={TYPE.note}>{say(COPY.meetMoveHint)}</Text>
          <Text style={TYPE.note}>{say(COPY.meetAlert)}</Text>
        </>
      ) : (
        <Text style={TYPE.note}>{say(COPY.meetNone)}</Text>
      )}
      <Btn
        kind="ghost"
        icon="flag-outline"
        label={say(COPY.meetSetHere)}
        disabled={!here || self?.staleness !== 'live'}
        onPress={() => here && setMeet(here.lat, here.lon)}
        testID="buddy-meet-here"
      />
    </Card>
  );
}

function PositionSharing({ shareEnabled, locationDenied, locationRough }: BuddyState) {
  const say = useText();
  const [changing, setChanging] = useState(false);

  async function toggle(on: boolean) {
    setChanging(true);
    await setPositionSharing(on).catch(() => {});
    setChanging(false);
  }

  return (
    <Card style={styles.card}>
      <Text style={TYPE.note}>{say(COPY.consent)}</Text>
      <SwitchRow
        label={say(COPY.enableShare)}
        hint={shareEnabled ? say(COPY.stopShare) : undefined}
        on={shareEnabled}
        onChange={toggle}
        busy={changing}
        testID="buddy-position-sharing"
      />
      {locationDenied && (
        <View testID="buddy-location-denied" style={styles.card}>
          <Notice icon="warning-outline" text={say(locationRough ? COPY.rough : COPY.denied)} announced />
          <Btn
            kind="ghost"
            icon="settings-outline"
            label={say(COPY.settings)}
            onPress={() => links.openAppSettings().catch(() => {})}
            testID="buddy-location-settings"
          />
        </View>
      )}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: SPACE.gap },
  status: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
  dot: { width: 9, height: 9, borderRadius: R.pill, backgroundColor: C.faint },
  dotOn: { backgroundColor: C.accent },
  meet: { flexDirection: 'row', alignItems: 'center', gap: 9 },
  place: { flex: 1, fontVariant: ['tabular-nums'], color: C.ink },
  way: { fontWeight: '700', color: C.ink },
});
