import { useNavigation } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import type { LocalizedText, Say } from '@/core/text/text';
import { UI } from '@/core/text/ui';
import { Btn } from '@/ui/Btn';
import { Card, SectionLabel } from '@/ui/Card';
import { useText } from '@/ui/hooks';
import { Icon, type IconName } from '@/ui/Icon';
import { ListRow } from '@/ui/ListRow';
import { Page } from '@/ui/Page';
import { PressScale } from '@/ui/PressScale';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { ACCOUNT_COPY } from './account/copy';
import { useVerifiedAccount, type VerifiedAccount } from './account/useVerifiedAccount';
import { MY_COPY as COPY } from './copy';
import { LanguageChoice } from './LanguageChoice';

/** What is opened from here needs to be told nothing. */
type MyRoute = 'Bookmarks' | 'Chat' | 'Companions' | 'FieldMemos' | 'Friends' | 'MyLogbook' | 'Profile' | 'PublicActivities' | 'Settings';
type Entry = { route: MyRoute; icon: IconName; label: LocalizedText; note?: LocalizedText };

const WITH_OTHERS: readonly Entry[] = [
  { route: 'Chat', icon: 'chatbubbles-outline', label: COPY.messages, note: COPY.messagesNote },
  { route: 'Bookmarks', icon: 'bookmark-outline', label: COPY.bookmarks, note: COPY.bookmarksNote },
  { route: 'Friends', icon: 'people-outline', label: COPY.friends, note: COPY.friendsNote },
  { route: 'Companions', icon: 'qr-code-outline', label: COPY.party, note: COPY.partyNote },
];
const ON_THE_MOUNTAIN: readonly Entry[] = [
  { route: 'MyLogbook', icon: 'footsteps-outline', label: COPY.recordings },
  { route: 'FieldMemos', icon: 'location-outline', label: COPY.memos, note: COPY.memosNote },
  { route: 'PublicActivities', icon: 'map-outline', label: COPY.sharedTours },
];
const SETTINGS: readonly Entry[] = [{ route: 'Settings', icon: 'settings-outline', label: UI.settingsTitle, note: COPY.settingsNote }];

/** The way into everything that is the user's own. */
export function MyScreen() {
  const say = useText();
  const navigation = useNavigation();
  const account = useVerifiedAccount();
  const open = (route: MyRoute) => navigation.navigate(route, { from: 'My', contextId: Date.now() });

  return (
    <Page
      testID="my-screen"
      header={
        <ScreenHeader
          title={say(COPY.title)}
          right={<Btn kind="ghost" icon="settings-outline" label={say(UI.settingsTitle)} onPress={() => open('Settings')} />}
        />
      }
    >
      <ProfileSummary account={account} onPress={() => open('Profile')} />
      <Entries entries={WITH_OTHERS} onOpen={open} />
      <SectionLabel>{say(COPY.onTheMountain)}</SectionLabel>
      <Entries entries={ON_THE_MOUNTAIN} onOpen={open} />
      <LanguageChoice />
      <Entries entries={SETTINGS} onOpen={open} />
    </Page>
  );
}

function Entries({ entries, onOpen }: { entries: readonly Entry[]; onOpen: (route: MyRoute) => void }) {
  const say = useText();
  return (
    <Card>
      {entries.map(({ route, icon, label, note }, i) => (
        <ListRow
          key={route}
          first={i === 0}
          icon={icon}
          label={say(label)}
          note={note && say(note)}
          right={false}
          testID={`my-${route}`}
          onPress={() => onOpen(route)}
        />
      ))}
    </Card>
  );
}

function ProfileSummary({ account, onPress }: { account: VerifiedAccount; onPress: () => void }) {
  const say = useText();
  const { user } = account;
  return (
    <PressScale accessibilityRole="button" onPress={onPress} testID="my-profile" style={styles.profile}>
      <View style={styles.badge}>
        <Icon name="person-outline" size={26} />
      </View>
      <View style={styles.texts}>
        <Text style={styles.name}>{user?.displayName || say(COPY.yourProfile)}</Text>
        <Text style={TYPE.note}>{accountLine(account, say)}</Text>
      </View>
    </PressScale>
  );
}

function accountLine({ user, failed, isSignedIn }: VerifiedAccount, say: Say): string {
  if (failed) return say(COPY.checkAccount);
  if (user && !user.anonymous) return user.email ?? '';
  return say(isSignedIn ? ACCOUNT_COPY.checking : COPY.signIn);
}

const styles = StyleSheet.create({
  profile: { flexDirection: 'row', alignItems: 'center', gap: 14, minHeight: 64, paddingVertical: 6, paddingHorizontal: 4 },
  badge: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center', borderRadius: R.pill, backgroundColor: C.accentTint },
  texts: { flex: 1, gap: 2 },
  name: { fontSize: 21, lineHeight: 27, fontWeight: '800', color: C.ink },
});
