import type Svg from 'react-native-svg';

/** Draws a picture anew at this size, whatever its size on the screen; answers the PNG file as base64 text. */
export const drawPng = (drawing: Svg, widthPx: number, heightPx: number): Promise<string> =>
  new Promise((resolve) => drawing.toDataURL(resolve, { width: widthPx, height: heightPx }));
