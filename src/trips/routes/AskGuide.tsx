import { useNavigation } from '@react-navigation/native';
import { View } from 'react-native';
import { GUIDE_CHAT_READY, GUIDE_NEW_ENQUIRIES_READY } from '@/guides/chat/chatClient';
import { appGuideReferralUrl, guideServiceAreaForTerrain } from '@/guides/serviceAreas';
import { GUIDES_NOTE } from '@/trips/plan/copy';
import { useLang, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { ListRow } from '@/ui/ListRow';
import { openPage } from '@/ui/openPage';
import { C } from '@/ui/tokens';
import { ROUTE } from './copy';

/** The ways to ask a guide about a route, on peaks where guides work. */
export function AskGuide({ areaId, routeId }: { areaId: string; routeId: string }) {
  const say = useText();
  const lang = useLang();
  const navigation = useNavigation();
  const referral = appGuideReferralUrl(lang, { terrainId: areaId, routeId });
  if (!referral) return null;

  function openChat() {
    const ctx = { source: 'app-plan', area: guideServiceAreaForTerrain(areaId) ?? '', terrain: areaId, route: routeId };
    navigation.navigate('Chat', { ctx, contextId: Date.now(), from: 'Routes' });
  }

  return (
    <View>
      <ListRow
        icon="people-outline"
        label={say(ROUTE.askGuide)}
        note={say(GUIDES_NOTE)}
        right={<Icon name="open-outline" size={15} color={C.faint} />}
        onPress={() => openPage(referral)}
      />
      {GUIDE_CHAT_READY && GUIDE_NEW_ENQUIRIES_READY && (
        <ListRow icon="chatbubble-outline" label={say(ROUTE.chat)} note={say(ROUTE.chatNote)} onPress={openChat} />
      )}
    </View>
  );
}
