import { useRoute } from '@react-navigation/native';
import { WORDS } from '@/core/text/words';
import type { AnyRoute, RouteName } from './appNavigation';
import { Btn } from './Btn';
import { useText } from './hooks';
import { useGoBack } from './navigation';

/** Leads from a screen to its opener, or to the fallback. */
export function BackToOpener({ fallback = 'My' }: { fallback?: RouteName }) {
  const { name } = useRoute<AnyRoute>();
  const goBack = useGoBack(fallback);
  return <Btn kind="ghost" label={useText()(WORDS.back)} testID={`${name.toLowerCase()}-back`} onPress={goBack} />;
}
