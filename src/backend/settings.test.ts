import { afterEach, expect, it, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllEnvs();
  vi.resetModules();
});

it.each([
  ['BACKEND_URL', '  ', 'backend URL is missing'],
  ['BACKEND_CLIENT_KEY', '', 'client key is missing'],
  ['BACKEND_URL', 'https://retiredprojectplaceholder.supabase.co', 'retired'],
])('refuses to start with %s=%j', async (name, value, reason) => {
  vi.stubEnv(`EXPO_PUBLIC_${name}`, value);
  await expect(import('./settings')).rejects.toThrow(reason);
});

it('takes the settings of the build', async () => {
  vi.stubEnv('EXPO_PUBLIC_BACKEND_URL', ' https://another.supabase.co ');
  expect((await import('./settings')).BACKEND_URL).toBe('https://another.supabase.co');
});
