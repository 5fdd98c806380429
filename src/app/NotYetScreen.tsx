import { useRoute } from '@react-navigation/native';
import { View } from 'react-native';
import { pickStr } from '@/core/text/text';
import { WORDS } from '@/core/text/words';
import { BackToOpener } from '@/ui/BackToOpener';
import { Bg } from '@/ui/Bg';
import { Empty } from '@/ui/Empty';
import { useLang } from '@/ui/hooks';
import { MAIN_TABS, useBackToOpener } from '@/ui/navigation';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { C } from '@/ui/tokens';
import { TAB_LABELS } from './copy';

/** Stands for a screen that is still to come, so that no way into it is a dead end. */
export function NotYetScreen() {
  const lang = useLang();
  const { name } = useRoute();
  const tab = MAIN_TABS.find((candidate) => candidate === name);
  useBackToOpener(name, !tab);
  return (
    <View style={{ flex: 1, backgroundColor: C.bg }}>
      <Bg />
      <ScreenHeader title={tab ? pickStr(TAB_LABELS[tab], lang) : ''} right={tab ? undefined : <BackToOpener self={name} />} />
      <Empty icon="trail-sign-outline" title={pickStr(WORDS.notYet, lang)} />
    </View>
  );
}
