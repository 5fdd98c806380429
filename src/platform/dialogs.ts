import { Alert } from 'react-native';
import type { Dialogs, Question } from './contract';
import { dismissalOf } from './question';

export const dialogs: Dialogs = {
  ask,
  tell: async (title, message) => void (await ask({ title, message, buttons: [{ id: 'ok', label: 'OK' }] })),
};

async function ask<Id extends string>(question: Question<Id>): Promise<Id> {
  const dismissal = dismissalOf(question);
  return new Promise((resolve) => {
    const buttons = question.buttons.map(({ id, label, style }) => ({ text: label, style, onPress: () => resolve(id) }));
    Alert.alert(question.title, question.message, buttons, {
      cancelable: dismissal !== null,
      onDismiss: () => dismissal !== null && resolve(dismissal),
    });
  });
}
