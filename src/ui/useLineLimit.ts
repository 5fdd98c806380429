import { useWindowDimensions } from 'react-native';

const LARGE_TEXT_SCALE = 1.2;

/** The most lines that a text may take; none at a large text size, where a row grows rather than cut its words. */
export const useLineLimit = (lines: number): number | undefined => (useWindowDimensions().fontScale > LARGE_TEXT_SCALE ? undefined : lines);
