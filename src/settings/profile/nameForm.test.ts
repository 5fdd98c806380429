import { beforeEach, expect, it, vi } from 'vitest';
import { createNameForm } from './nameForm';

const user = (displayName: string, id = 'aki') => ({ id, displayName, anonymous: false });
const save = vi.fn(async (_id: string, name: string) => name);
const reload = vi.fn();
let form: ReturnType<typeof createNameForm>;

beforeEach(() => {
  form = createNameForm({ save, reload });
  form.follow(user('Aki'));
});

it('follows the account until the user types, and again once the name is stored', async () => {
  form.follow(user('Aki S.'));
  expect(form.get().name).toBe('Aki S.');
  form.type(' Yuki ');
  form.follow(user('Aki'));
  expect(form.get().name).toBe(' Yuki ');

  // The account may still tell the old name for a moment.
  reload.mockResolvedValue(user('Aki'));
  await form.submit();
  form.follow(user('Aki'));
  expect(form.get()).toEqual({ name: 'Yuki', busy: false, outcome: 'saved' });

  reload.mockResolvedValue(user('Yuki'));
  await form.submit();
  form.follow(user('Yuki S.'));
  expect(form.get().name).toBe('Yuki S.');
});

it('keeps what was typed when it cannot be stored', async () => {
  save.mockRejectedValueOnce(new Error('no signal'));
  form.type('Yuki');
  await form.submit();
  expect(form.get()).toEqual({ name: 'Yuki', busy: false, outcome: 'failed' });
});

it('forgets a save that another account has overtaken', async () => {
  form.type('Yuki');
  const saving = form.submit();
  expect(form.get().busy).toBe(true);
  form.follow(user('Ben', 'ben'));
  await saving;
  expect(form.get()).toEqual({ name: 'Ben', busy: false, outcome: null });
});
