/** [west, south, east, north] in degrees. */
export type Box = readonly [number, number, number, number];

const KM_PER_DEG = 111.32;

/** First rough shape: one cone a peak. */
const PEAKS: readonly (readonly [number, number, number])[] = [
  [140.80655, 42.81682, 1898],
  [142.8346, 43.66424, 2291],
  [140.89351, 42.76759, 1107],
  [142.6739, 43.4294, 2077],
  [140.6485, 42.86456, 1308],
  [140.63869, 42.88014, 1116],
  [140.59894, 42.87671, 1134],
  [140.51379, 42.87474, 1220],
  [141.00733, 43.04952, 1488],
  [141.08111, 42.95423, 1464],
  [142.63194, 43.41098, 1912],
  [142.65043, 43.42133, 1748],
  [142.93299, 43.70959, 1984],
  [141.22524, 45.20967, 1721],
];

/** Height above the sea of the made-up Hokkaido that every part of the sandbox shows; 0 at sea. */
export function heightM(lat: number, lon: number): number {
  let height = 200;
  for (const [peakLon, peakLat, summitM] of PEAKS) {
    const km = Math.hypot((lon - peakLon) * KM_PER_DEG * Math.cos((peakLat * Math.PI) / 180), (lat - peakLat) * KM_PER_DEG);
    height = Math.max(height, 200 + (summitM - 200) * Math.exp(-km / 2));
  }
  return height;
}

/** Heights at width × height posts that lie on the edges of the box too; rows from north to south, from the west. */
export function heightGrid([west, south, east, north]: Box, width: number, height: number): Float32Array {
  const grid = new Float32Array(width * height);
  for (let row = 0; row < height; row++) {
    const lat = north + ((south - north) * row) / (height - 1);
    for (let column = 0; column < width; column++) {
      grid[row * width + column] = heightM(lat, west + ((east - west) * column) / (width - 1));
    }
  }
  return grid;
}
