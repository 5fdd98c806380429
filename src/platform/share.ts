import { isAvailableAsync, shareAsync } from 'expo-sharing';
import { Share as ShareSheet } from 'react-native';
import type { Share } from './contract';
import { fileUri } from './fileUri';

export const share: Share = {
  available: isAvailableAsync,
  file: (path, { mimeType, uti, title }) => shareAsync(fileUri(path), { mimeType, UTI: uti, dialogTitle: title }),
  text: async (text) => void (await ShareSheet.share({ message: text })),
};
