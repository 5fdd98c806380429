import { WORDS } from '@/core/text/words';
import { Btn } from './Btn';
import { useText } from './hooks';
import { useGoBack } from './navigation';

/** Leads from the screen `self` to its opener, or to the fallback. */
export function BackToOpener({ self, fallback = 'My' }: { self: string; fallback?: string }) {
  const goBack = useGoBack(self, fallback);
  return <Btn kind="ghost" label={useText()(WORDS.back)} testID={`${self.toLowerCase()}-back`} onPress={goBack} />;
}
