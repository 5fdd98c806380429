import { expect, it, vi } from 'vitest';

const stored = vi.hoisted(() => new Map<string, string>());

// A database whose calls overtake each other: the later one is the faster.
vi.mock('expo-sqlite/kv-store', () => {
  let delayMs = 20;
  const later = () => {
    delayMs -= 4;
    return new Promise((resolve) => setTimeout(resolve, delayMs));
  };
  class SQLiteStorage {
    async setItemAsync(key: string, value: string) {
      await later();
      if (value === 'too large') throw new Error('disk full');
      stored.set(key, value);
    }
    async getItemAsync(key: string) {
      await later();
      return stored.get(key) ?? null;
    }
  }
  return { SQLiteStorage };
});

it("keeps the phone's calls in order, also after a failed one", async () => {
  const { keyValue } = await import('./keyValue.ts');
  keyValue.set('a', '1');
  const failed = keyValue.set('a', 'too large');
  keyValue.set('a', '2');
  const read = keyValue.get('a');
  await expect(failed).rejects.toThrow('disk full');
  expect(await read).toBe('2');
});
