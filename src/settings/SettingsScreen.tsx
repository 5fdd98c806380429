import { type RouteProp, useNavigation, useRoute } from '@react-navigation/native';
import { useRef, useState } from 'react';
import { Image, type LayoutChangeEvent, type ScrollView, StyleSheet, Text, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AREAS, isAddedPeak } from '@/core/areas/areas';
import type { LangChoice, QualityChoice } from '@/core/stores';
import { UI } from '@/core/text/ui';
import { GUIDE_CHAT_READY } from '@/guides/chat/chatClient';
import { APP_VERSION } from '@/platform/appVersion';
import { EXPLORED_COPY } from '@/record/explored/copy';
import { ExploredMap } from '@/record/explored/ExploredMap';
import { DAY_LOOP_COPY } from '@/recording/dayLoop/copy';
import { dayLoopEnabled } from '@/recording/dayLoop/dayLoopPrefs';
import type { RouteParams } from '@/ui/appNavigation';
import { BackToOpener } from '@/ui/BackToOpener';
import { Btn } from '@/ui/Btn';
import { Card, CardHead } from '@/ui/Card';
import { CheckRow } from '@/ui/CheckRow';
import { useLangChoice, useQualityChoice, useSelectedArea, useStored, useText } from '@/ui/hooks';
import { ListRow } from '@/ui/ListRow';
import { useBackToOpener } from '@/ui/navigation';
import { Page } from '@/ui/Page';
import { ScreenHeader } from '@/ui/ScreenHeader';
import { SwitchRow } from '@/ui/SwitchRow';
import { TYPE } from '@/ui/type';
import { useOnArrival } from '@/ui/useOnArrival';
import brandMark from '../../assets/brand-mark.png';
import { AccountCard, type AccountCardProps } from './account/AccountCard';
import { SETTINGS_COPY as COPY } from './copy';
import { OfflineRow } from './offline/OfflineRow';

/** Each language in its own words, so that nobody is caught in one that they can't read. */
const LANGUAGES: readonly [LangChoice, string][] = [
  ['auto', '自動 / Auto（端末の言語 / device）'],
  ['ja', '日本語'],
  ['zh-Hant', '繁體中文'],
  ['zh-Hans', '简体中文'],
  ['en', 'English'],
];

const QUALITIES = [
  ['auto', COPY.qualityAuto, COPY.qualityAutoNote],
  ['ultra', COPY.qualityUltra, COPY.qualityUltraNote],
  ['thrifty', COPY.qualityThrifty, COPY.qualityThriftyNote],
] as const satisfies readonly [QualityChoice, ...unknown[]][];

export function SettingsScreen(account: AccountCardProps) {
  const say = useText();
  const [language, chooseLanguage] = useLangChoice();
  const [quality, chooseQuality] = useQualityChoice();
  const { id: areaId } = useSelectedArea();
  const [showsExplored, setShowsExplored] = useState(false);
  const navigation = useNavigation();
  const { scroller, placed } = useScrollToSection(areaId);
  useBackToOpener();

  return (
    <Page testID="settings-screen" scroller={scroller} header={<ScreenHeader title={say(UI.settingsTitle)} right={<BackToOpener />} />}>
      <Card>
        <CardHead title={say(UI.langTitle)} note={say(UI.langNote)} />
        {LANGUAGES.map(([choice, label]) => (
          <CheckRow key={choice} kind="radio" label={label} checked={choice === language} onPress={() => chooseLanguage(choice)} />
        ))}
      </Card>

      <View onLayout={placed('account')}>
        <AccountCard {...account} />
      </View>

      {GUIDE_CHAT_READY && (
        <Card>
          <CardHead icon="chatbubbles-outline" title={say(COPY.messages)} note={say(COPY.messagesNote)} />
          <Btn label={say(COPY.openMessages)} onPress={() => navigation.navigate('Chat', { from: 'Settings', contextId: Date.now() })} />
        </Card>
      )}
      <Card>
        <ListRow
          first
          icon="people-outline"
          label={say(COPY.guides)}
          note={say(COPY.guidesNote)}
          onPress={() => navigation.navigate('Guides', { terrainId: areaId, from: 'Settings', contextId: Date.now() })}
        />
      </Card>
      <Card>
        <ListRow
          first
          multiline
          icon="snow-outline"
          label={say(COPY.powder)}
          note={say(COPY.powderNote)}
          onPress={() => navigation.navigate('Powder', { from: 'Settings' })}
          testID="settings-powder"
        />
      </Card>
      <Card>
        <CardHead icon="map-outline" title={say(EXPLORED_COPY.title)} note={say(EXPLORED_COPY.lead)} />
        <Btn label={say(COPY.openExplored)} onPress={() => setShowsExplored(true)} testID="open-explored" />
      </Card>

      <DayLoopCard />

      <Card>
        <CardHead title={say(COPY.qualityTitle)} note={say(COPY.qualityNote)} />
        {QUALITIES.map(([choice, label, note]) => (
          <CheckRow
            key={choice}
            kind="radio"
            label={say(label)}
            note={say(note)}
            checked={choice === quality}
            onPress={() => chooseQuality(choice)}
          />
        ))}
      </Card>

      <View onLayout={placed('offline')}>
        <Card>
          <CardHead title={say(UI.offlineTitle)} note={say(UI.offlineNote)} />
          {AREAS.map(({ id, name }, i) => (
            <View key={id} onLayout={placed(id)}>
              <OfflineRow id={id} name={name} first={i === 0} />
            </View>
          ))}
        </Card>
      </View>

      <View style={styles.footer}>
        <Image aria-hidden source={brandMark} style={styles.mark} />
        <Text style={TYPE.foot}>霜嶺 Kelvaron · v{APP_VERSION}</Text>
      </View>
      {showsExplored && <ExploredMap onClose={() => setShowsExplored(false)} />}
    </Page>
  );
}

function DayLoopCard() {
  const say = useText();
  const [enabled, setEnabled] = useStored(dayLoopEnabled);
  return (
    <Card>
      <SwitchRow
        label={say(DAY_LOOP_COPY.settingTitle)}
        note={say(DAY_LOOP_COPY.settingNote)}
        on={enabled}
        onChange={setEnabled}
        testID="settings-day-loop"
      />
    </Card>
  );
}

/** Between the top of the screen and what the user was led to. */
const SPACE_ABOVE = 12;

/**
 * Brings up the card that an opener asks for, or in the list of mountains the row of the selected one: once a tap, as soon as
 * it has its place.
 */
function useScrollToSection(areaId: string) {
  const { section, contextId } = useRoute<RouteProp<RouteParams, 'Settings'>>().params ?? {};
  const { top } = useSafeAreaInsets();
  const scroller = useRef<ScrollView>(null);
  /** Of the cards in the column, and of the rows in their card. */
  const places = useRef(new Map<string, number>());
  const wanted = useRef<string[]>([]);

  function scroll() {
    const found = wanted.current.flatMap((name) => places.current.get(name) ?? []);
    if (found.length === 0 || found.length < wanted.current.length) return;
    wanted.current = [];
    const place = found.reduce((sum, y) => sum + y);
    scroller.current?.scrollTo({ y: Math.max(0, place - top - SPACE_ABOVE), animated: true });
  }

  useOnArrival(contextId, () => {
    const row = section === 'offline' && !isAddedPeak(areaId) ? [areaId] : [];
    wanted.current = section ? [section, ...row] : [];
    scroll();
  });

  return {
    scroller,
    placed:
      (name: string) =>
      ({ nativeEvent }: LayoutChangeEvent) => {
        places.current.set(name, nativeEvent.layout.y);
        scroll();
      },
  };
}

const styles = StyleSheet.create({
  footer: { alignItems: 'center', gap: 8, paddingTop: 20 },
  mark: { width: 44, height: 44, opacity: 0.3 },
});
