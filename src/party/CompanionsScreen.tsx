import { type NavigationProp, type RouteProp, useIsFocused, useNavigation, useRoute } from '@react-navigation/native';
import { View } from 'react-native';
import type { RouteParams } from '@/ui/appNavigation';
import { useBackToOpener, useGoBack } from '@/ui/navigation';
import { BuddySheet } from './sheet/PartySheet';

export function CompanionsScreen() {
  const navigation = useNavigation<NavigationProp<RouteParams, 'Companions'>>();
  const { initialCode, requestId } = useRoute<RouteProp<RouteParams, 'Companions'>>().params ?? {};
  const goBack = useGoBack('My');
  useBackToOpener();
  // Whoever leaves finds it as new; the party itself lives on.
  if (!useIsFocused()) return <View />;

  function close() {
    // The next visit is not about this invitation any more.
    navigation.setParams({ initialCode: undefined, requestId: undefined });
    goBack();
  }

  return (
    <BuddySheet
      initialCode={initialCode}
      requestId={requestId}
      onOpenMap={() => navigation.navigate('Record', { partyShownAt: Date.now() }, { merge: true })}
      onClose={close}
    />
  );
}
