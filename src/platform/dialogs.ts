import { Alert } from 'react-native';
import type { Dialogs, Question } from './contract';
import { dismissalOf, READ_MS } from './question';
import { untilInFront } from './untilInFront';

export const dialogs: Dialogs = {
  ask,
  tell: async (title, message) => void (await ask({ title, message, buttons: [{ id: 'ok', label: 'OK' }] })),
};

async function ask<Id extends string>(question: Question<Id>): Promise<Id> {
  const dismissal = dismissalOf(question);
  // The system forgets a dialog that is to open while the app is out of sight: it would neither show nor answer.
  await untilInFront();
  const shownAt = performance.now();
  return new Promise((resolve) => {
    // The system has closed the dialog by then: it is shown once more.
    const answer = (id: Id) => resolve(performance.now() - shownAt >= READ_MS ? id : ask(question));
    const buttons = question.buttons.map(({ id, label, style }) => ({ text: label, style, onPress: () => answer(id) }));
    Alert.alert(question.title, question.message, buttons, {
      cancelable: dismissal !== null,
      onDismiss: () => dismissal !== null && resolve(dismissal),
    });
  });
}
