import { ActivityIndicator, Text, View } from 'react-native';
import { Btn } from '@/ui/Btn';
import { useText } from '@/ui/hooks';
import { ModalCard } from '@/ui/ModalCard';
import { C } from '@/ui/tokens';
import { TYPE } from '@/ui/type';
import { LINK_COPY } from './copy';

/** Covers the app while a request is being fetched to which a link leads. */
export function OpeningRequest({ visible, onCancel }: { visible: boolean; onCancel: () => void }) {
  const say = useText();
  return (
    <ModalCard name={say(LINK_COPY.opening)} visible={visible} onClose={onCancel} ignoresOutside>
      <View style={{ gap: 16 }}>
        <ActivityIndicator color={C.accent} />
        <Text style={[TYPE.heading, { textAlign: 'center' }]}>{say(LINK_COPY.opening)}</Text>
        <Btn kind="ghost" label={say(LINK_COPY.cancel)} onPress={onCancel} />
      </View>
    </ModalCard>
  );
}
