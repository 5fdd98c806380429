import { useNavigation, useRoute } from '@react-navigation/native';
import { T4 } from '@/core/text/text';
import type { AnyRoute } from '@/ui/appNavigation';
import { Btn } from '@/ui/Btn';
import { useText } from '@/ui/hooks';
import { GUIDE_CHAT_READY, GUIDE_NEW_ENQUIRIES_READY } from './chatClient';

const MESSAGE = T4('メッセージ', 'Message', '傳送訊息', '发送消息');
const ASK = T4('ガイドに質問する', 'Ask the guide', '詢問嚮導', '询问向导');

/** Begins a conversation with a guide, about an event if one is named. Nothing where the app does not offer that. */
export function MessageGuide({ guideId, eventId }: { guideId: string; eventId?: string }) {
  const say = useText();
  const { name: from } = useRoute<AnyRoute>();
  const navigation = useNavigation();
  if (!GUIDE_CHAT_READY || !GUIDE_NEW_ENQUIRIES_READY || !guideId) return null;
  const open = () => navigation.navigate('Chat', { guideId, eventId, from, contextId: Date.now() });
  return <Btn kind="ghost" icon="chatbubbles-outline" label={say(eventId ? ASK : MESSAGE)} onPress={open} />;
}
