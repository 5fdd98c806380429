import { ImpactFeedbackStyle, impactAsync, NotificationFeedbackType, notificationAsync } from 'expo-haptics';
import type { Haptics } from './contract';

const ignore = () => {};

export const haptics: Haptics = {
  tap: () => void impactAsync(ImpactFeedbackStyle.Light).catch(ignore),
  firm: () => void impactAsync(ImpactFeedbackStyle.Medium).catch(ignore),
  success: () => void notificationAsync(NotificationFeedbackType.Success).catch(ignore),
};
