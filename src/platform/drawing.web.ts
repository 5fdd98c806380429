import type Svg from 'react-native-svg';

/** Draws a picture anew at this size, whatever its size on the screen; answers the PNG file as base64 text. */
export async function drawPng(drawing: Svg, widthPx: number, heightPx: number): Promise<string> {
  // In the browser the drawing's component holds its element like this.
  const element = (drawing as unknown as { elementRef: { current: SVGSVGElement } }).elementRef.current;
  const copy = element.cloneNode(true) as SVGSVGElement;
  copy.removeAttribute('style');
  copy.setAttribute('width', String(widthPx));
  copy.setAttribute('height', String(heightPx));
  copy.prepend(await fontsOf(copy));

  const image = new Image();
  image.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(new XMLSerializer().serializeToString(copy))}`;
  await image.decode();
  const canvas = Object.assign(document.createElement('canvas'), { width: widthPx, height: heightPx });
  canvas.getContext('2d')!.drawImage(image, 0, 0, widthPx, heightPx);
  return canvas.toDataURL('image/png').split(',')[1]!;
}

/** A picture stands alone: it sees only the fonts that it carries. */
async function fontsOf(drawing: SVGElement): Promise<SVGStyleElement> {
  const markup = drawing.outerHTML;
  const faces = [...document.styleSheets]
    .flatMap((sheet) => [...sheet.cssRules])
    .filter((rule) => rule instanceof CSSFontFaceRule)
    .filter(({ style }) => markup.includes(style.getPropertyValue('font-family').replace(/["']/g, '')));
  const style = document.createElementNS('http://www.w3.org/2000/svg', 'style');
  style.textContent = (await Promise.all(faces.map(withFile))).join('\n');
  return style;
}

async function withFile({ cssText }: CSSFontFaceRule): Promise<string> {
  const [link, url = ''] = /url\(["']?([^"')]+)["']?\)/.exec(cssText) ?? [''];
  const font = await (await fetch(url)).blob();
  const data = await new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(font);
  });
  return cssText.replace(link, `url(${data})`);
}
