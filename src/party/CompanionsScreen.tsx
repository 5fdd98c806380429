import { type NavigationProp, type RouteProp, useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { View } from 'react-native';
import type { RouteParams } from '@/ui/appNavigation';
import { useBackToOpener, useGoBack } from '@/ui/navigation';
import { BuddySheet } from './sheet/PartySheet';

/** Parameters: `initialCode` and `requestId`, the invitation of a link. */
export function CompanionsScreen() {
  const navigation = useNavigation<NavigationProp<RouteParams>>();
  const { initialCode, requestId } = useRoute<RouteProp<RouteParams>>().params ?? {};
  const goBack = useGoBack('Companions', 'My');
  useBackToOpener('Companions');
  // Whoever leaves finds it as new; the party itself lives on.
  if (!useIsFocused()) return <View />;

  function close() {
    // The next visit is not about this invitation any more.
    navigation.setParams({ initialCode: undefined, requestId: undefined });
    goBack();
  }

  return (
    <BuddySheet
      initialCode={typeof initialCode === 'string' ? initialCode : undefined}
      requestId={typeof requestId === 'number' ? requestId : undefined}
      onOpenMap={() => navigation.navigate('Record', { partyShownAt: Date.now() }, { merge: true })}
      onClose={close}
    />
  );
}
