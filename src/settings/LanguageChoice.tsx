import { StyleSheet, Text, View } from 'react-native';
import type { LangChoice } from '@/core/stores';
import { UI } from '@/core/text/ui';
import { SectionLabel } from '@/ui/Card';
import { useLangChoice, useText } from '@/ui/hooks';
import { PressScale } from '@/ui/PressScale';
import { C, R } from '@/ui/tokens';

const OPTIONS: readonly [LangChoice, string][] = [
  ['auto', 'Auto'],
  ['ja', '日本語'],
  ['en', 'English'],
  ['zh-Hant', '繁體中文'],
  ['zh-Hans', '简体中文'],
];

/** Each language in its own words: whoever is caught in a wrong one finds the way out. */
export function LanguageChoice() {
  const title = useText()(UI.langTitle);
  const [chosen, choose] = useLangChoice();
  return (
    <View style={styles.block}>
      <SectionLabel>{title}</SectionLabel>
      <View accessibilityRole="radiogroup" style={styles.options}>
        {OPTIONS.map(([choice, label]) => {
          const checked = choice === chosen;
          return (
            <PressScale
              key={choice}
              accessibilityRole="radio"
              accessibilityState={{ checked }}
              onPress={() => choose(choice)}
              style={[styles.option, checked && styles.checked]}
            >
              <Text style={[styles.label, checked && styles.checkedLabel]}>{label}</Text>
            </PressScale>
          );
        })}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  block: { marginBottom: 8 },
  options: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 8 },
  option: { minHeight: 46, justifyContent: 'center', paddingHorizontal: 16, borderRadius: R.pill, backgroundColor: C.surface2 },
  checked: { backgroundColor: C.accentDeep },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600', color: C.mut },
  checkedLabel: { color: C.ink },
});
