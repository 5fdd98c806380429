import { useIsFocused } from '@react-navigation/native';
import { StyleSheet, Text, View } from 'react-native';
import { SOURCES } from '@/core/areas/areaSources';
import { SITES } from '@/core/sites';
import { UI } from '@/core/text/ui';
import { GuidesEntryCard } from '@/guides/GuidesEntryCard';
import { Card, CardHead } from '@/ui/Card';
import { useSelectedArea, useText } from '@/ui/hooks';
import { Icon } from '@/ui/Icon';
import { ListRow } from '@/ui/ListRow';
import { useBackToOpener, useGoBack } from '@/ui/navigation';
import { openPage } from '@/ui/openPage';
import { C, R } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { SafetyPage } from './SafetyPage';

const WARNINGS = [UI.warnLi1, UI.warnLi2, UI.warnLi3, UI.warnLi4];

const CLUES = [
  ['A', UI.alpA],
  ['L', UI.alpL],
  ['P', UI.alpP],
  ['T', UI.alpT],
  ['R', UI.alpR],
  ['U', UI.alpU],
  ['Th', UI.alpTh],
] as const;

/** For the accident first, then for the evening before. All but the links works without signal. */
export function SafetyScreen() {
  const say = useText();
  const { id: areaId } = useSelectedArea();
  const goBack = useGoBack();
  useBackToOpener();

  const bulletins = [
    ['Japan Avalanche Network (JAN)', `${SITES.jan}/`],
    ['Niseko Avalanche Institute', `${SITES.nisekoAvalanche}/`],
    [say(UI.jmaVolcano), SOURCES.tokachidakeVolcano.url],
  ] as const;

  return (
    <SafetyPage shown={useIsFocused()} onBack={goBack}>
      <GuidesEntryCard terrainId={areaId} testID="guides-entry-safety" />

      <Card>
        <CardHead icon="shield-outline" title={say(UI.warnTitle)} note={say(UI.warnBody)} />
        {WARNINGS.map((text) => (
          <Bullet key={text.en} text={say(text)} />
        ))}
      </Card>

      <Card>
        <CardHead icon="clipboard-outline" title={say(UI.alptruthTitle)} note={say(UI.alptruthNote)} />
        {CLUES.map(([letters, text]) => (
          <View key={letters} accessible style={[styles.row, styles.clue]}>
            <View style={styles.badge}>
              <Text maxFontSizeMultiplier={1.3} style={styles.letters}>
                {letters}
              </Text>
            </View>
            <Text style={[TYPE.label, styles.text]}>{say(text)}</Text>
          </View>
        ))}
      </Card>

      <Card>
        <CardHead icon="megaphone-outline" title={say(UI.bulletinsTitle)} />
        {bulletins.map(([label, url], i) => (
          <ListRow key={url} first={i === 0} label={label} right={<Icon name="open-outline" size={18} />} onPress={() => openPage(url)} />
        ))}
      </Card>
    </SafetyPage>
  );
}

function Bullet({ text }: { text: string }) {
  return (
    <View style={styles.row}>
      <View style={styles.dot} />
      <Text style={[TYPE.label, styles.text]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 11, marginTop: 10 },
  clue: { alignItems: 'center' },
  dot: { width: 6, height: 6, marginTop: 8, borderRadius: 3, backgroundColor: C.accent },
  text: { flex: 1 },
  badge: { width: 32, height: 32, alignItems: 'center', justifyContent: 'center', borderRadius: R.sm, backgroundColor: C.accentTint },
  letters: { fontSize: 14, lineHeight: 18, fontWeight: '800', color: C.accent },
});
