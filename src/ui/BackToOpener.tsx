import { pickStr, T4 } from '@/core/text/text';
import { Btn } from './Btn';
import { useLang } from './hooks';
import { useGoBack } from './navigation';

const BACK = T4('戻る', 'Back', '返回', '返回');

/** Leads from the screen `self` to its opener, or to the fallback. */
export function BackToOpener({ self, fallback = 'My' }: { self: string; fallback?: string }) {
  const goBack = useGoBack(self, fallback);
  return <Btn kind="ghost" label={pickStr(BACK, useLang())} testID={`${self.toLowerCase()}-back`} onPress={goBack} />;
}
