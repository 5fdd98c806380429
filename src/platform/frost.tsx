import { BlurTargetView, BlurView } from 'expo-blur';
import type { ComponentProps, RefObject } from 'react';
import { Platform, StyleSheet, type View } from 'react-native';

const FIRST_API_LEVEL = 31;

/** Older versions of Android blur on the processor, which no scrolling screen survives. */
export const canFrost = Platform.OS !== 'android' || Number(Platform.Version) >= FIRST_API_LEVEL;

/** Holds what panels in front of it blur. */
export const FrostTarget = (props: ComponentProps<typeof BlurTargetView>) => <BlurTargetView {...props} />;

/** Fills a panel with what lies behind it, blurred. */
export const Frost = ({ target, testID }: { target: RefObject<View | null>; testID?: string }) => (
  <BlurView
    aria-hidden
    importantForAccessibility="no-hide-descendants"
    pointerEvents="none"
    testID={testID}
    blurTarget={target}
    blurMethod="dimezisBlurViewSdk31Plus"
    intensity={28}
    tint="dark"
    style={StyleSheet.absoluteFill}
  />
);
