import { beforeEach, describe, expect, it, vi } from 'vitest';
import { saveDisplayName } from './displayName';

const request = vi.fn();
const session = vi.fn();
const save = (name: string) =>
  saveDisplayName({ expectedId: 'aki', name, origin: 'https://backend.example', key: 'public', fetchImpl: request, session });
const stored = (full_name: string, id = 'aki') => ({ ok: true, json: async () => ({ id, user_metadata: { full_name } }) });

beforeEach(() => {
  session.mockReset().mockResolvedValue({ id: 'aki', token: 'token', anonymous: false });
  request.mockReset().mockImplementation(async (_url, { body }) => stored(JSON.parse(body).data.full_name));
});

it('stores a name without the space around it', async () => {
  expect(await save(`　${'雪'.repeat(60)}\n`)).toEqual({ id: 'aki', name: '雪'.repeat(60) });
  const [url, options] = request.mock.calls[0]!;
  expect(url).toBe('https://backend.example/auth/v1/user');
  expect(options).toMatchObject({ method: 'PUT', redirect: 'error', headers: { apikey: 'public', authorization: 'Bearer token' } });
});

describe('sends nothing', () => {
  it.each(['  ', 'x'.repeat(61), 'two\nlines', 'a\tb'])('for the name %j', async (name) => {
    await expect(save(name)).rejects.toThrow('invalid_name');
    expect(request).not.toHaveBeenCalled();
  });

  it.each([null, { id: 'ben', token: 't', anonymous: false }, { id: 'aki', token: 't', anonymous: true }])(
    'for the session %j',
    async (current) => {
      session.mockResolvedValue(current);
      await expect(save('Aki')).rejects.toThrow('account_changed');
      expect(request).not.toHaveBeenCalled();
    },
  );
});

it.each([
  ['profile_unavailable', 'a refusal', () => request.mockResolvedValue({ ok: false })],
  ['account_changed', "somebody else's record", () => request.mockResolvedValue(stored('Aki', 'ben'))],
  ['account_changed', 'a sign-out meanwhile', () => session.mockResolvedValueOnce({ id: 'aki', token: 't' }).mockResolvedValue(null)],
  ['profile_not_confirmed', 'a name stored otherwise', () => request.mockResolvedValue(stored('aki'))],
])('fails with %s on %s', async (code, _, prepare) => {
  prepare();
  await expect(save('Aki')).rejects.toThrow(code);
});
