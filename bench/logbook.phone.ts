import { readLogbook, saveTrack } from '@/recording/logbook/logbook';
import { CLIMB, REST, RUN, walk } from '@/recording/track/trackFixture';
import { computeStats } from '@/recording/track/trackStats';
import type { TimelineEvent, Track } from '@/recording/track/trackTypes';

declare function print(line: string): void;

const lap = [
  { ...CLIMB, seconds: 6000 },
  { ...REST, seconds: 900 },
  { ...RUN, seconds: 300 },
];
const fixes = walk([lap, lap, lap, lap, lap].flat()).map((fix) => ({ ...fix, accuracy: 4.5, speed: 0.8123 }));
const stats = computeStats(fixes);
const timeline: TimelineEvent[] = [1, 2, 3, 4].map((ts) => ({ ts, kind: 'anchor_set', detail: 'median', lat: 43.123456, lon: 142.123456 }));

const tour = (n: number): Track => ({
  id: `trk-${n}`,
  areaId: 'yotei',
  areaName: '羊蹄山 Mt Yōtei',
  activity: 'ski-tour',
  startedAt: n,
  endedAt: n,
  fixes,
  stats,
  timeline,
});

async function medianMs(work: () => unknown): Promise<number> {
  const times: number[] = [];
  for (let i = 0; i < 7; i++) {
    const start = Date.now();
    await work();
    times.push(Date.now() - start);
  }
  return times.sort((a, b) => a - b)[3]!;
}

async function main(): Promise<void> {
  const plainMs = await medianMs(() => JSON.stringify(fixes));
  const ratio = (ms: number) => `${(ms / plainMs).toFixed(2)} ×`;
  print(`${fixes.length} fixes a tour; 1 × is a bare JSON.stringify of them (${plainMs} ms)`);
  let stored = 0;
  for (const length of [0, 100, 300]) {
    while (stored < length) await saveTrack(tour(++stored));
    const saveMs = await medianMs(() => saveTrack(tour(++stored)));
    const readMs = await medianMs(readLogbook);
    print(`after ${length} tours: save ${ratio(saveMs)}, read all cards ${ratio(readMs)}`);
  }
}

main();
