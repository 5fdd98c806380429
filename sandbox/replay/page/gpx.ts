export type Point = { lat: number; lon: number; eleM: number | null; time: Date };

export type Track = { name: string; segments: Point[][] };

/** Reads what the app hands over: GPX with one track. */
export function readGpx(text: string): Track {
  const gpx = new DOMParser().parseFromString(text, 'text/xml');
  const textOf = (parent: Element | Document, tag: string) => parent.getElementsByTagName(tag)[0]?.textContent ?? '';
  const segments = [...gpx.getElementsByTagName('trkseg')].map((segment) =>
    [...segment.getElementsByTagName('trkpt')].map((point) => ({
      lat: Number(point.getAttribute('lat')),
      lon: Number(point.getAttribute('lon')),
      eleM: textOf(point, 'ele') ? Number(textOf(point, 'ele')) : null,
      time: new Date(textOf(point, 'time')),
    })),
  );
  const drawable = segments.filter((segment) => segment.length > 1);
  if (drawable.length === 0) throw new Error('the track has no line');
  return { name: textOf(gpx, 'name'), segments: drawable };
}
