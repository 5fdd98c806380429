import { useNavigation, useRoute } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';
import { type LocalizedText, T4 } from '@/core/text/text';
import type { AnyRoute } from '@/ui/appNavigation';
import { Btn } from '@/ui/Btn';
import { Card, CardHead } from '@/ui/Card';
import { useText } from '@/ui/hooks';
import { C } from '@/ui/tokens';
import type { GuideReferral } from './serviceAreas';

const COPY = {
  title: T4('この山のガイド', 'Guides for this mountain', '這座山的嚮導', '这座山的向导'),
  note: T4('この山で案内しているガイド', 'Guides who work on this mountain', '在這座山帶團的嚮導', '在这座山带团的向导'),
  open: T4('ガイドを見る', 'See guides', '查看嚮導', '查看向导'),
};

type GuidesEntryCardProps = GuideReferral & { note?: LocalizedText; testID?: string };

/** Leads to the guides of a peak, with what the user wants one for, and from there back to the screen that shows the card. */
export function GuidesEntryCard({ note = COPY.note, testID, ...referral }: GuidesEntryCardProps) {
  const say = useText();
  const navigation = useNavigation();
  const { name: from } = useRoute<AnyRoute>();
  return (
    <View testID={testID}>
      <Card>
        <CardHead icon="people-outline" title={say(COPY.title)} note={say(note)} color={C.accent} />
        <Btn
          kind="ghost"
          icon="chevron-forward"
          label={say(COPY.open)}
          onPress={() => navigation.navigate('Guides', { ...referral, contextId: Date.now(), from })}
          style={styles.button}
        />
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({ button: { marginTop: 2 } });
