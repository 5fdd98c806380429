// @vitest-environment node
import { expect, test } from 'vitest';
import { askDirectly } from '../askDirectly';

test('an event that is full has no place left', async () => {
  const reply = await askDirectly('https://kelvaron.example/api/public/guide-event?id=snow-pit');
  expect(await reply.json()).toMatchObject({ closedReason: 'full', event: { capacity: 1, spotsLeft: 0 } });
});
