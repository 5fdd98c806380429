import { beforeEach, describe, expect, it } from 'vitest';
import { failOnce } from '@/platform/faults';
import { keyValue } from '@/platform/keyValue';
import {
  accountDataWritesAllowed,
  beginAccountDataOperation,
  beginAccountDeletionBarrier,
  canCommitAccountDataOperation,
  cancelAccountDeletionBarrier,
  finishAccountDeletionBarrier,
} from './accountData';
import {
  ACCOUNT_DELETION_CHECKPOINT_KEY,
  ACCOUNT_LOCAL_STORAGE_KEYS,
  type AccountDeletionState,
  accountDataTaskMayRun,
  accountDeletionReducer,
  accountDeletionRequestText,
  backendAuthStorageKeys,
  localAccountWipeKeys,
  readAccountDeletionCheckpoint,
} from './accountDeletion';

const store = (text: string) => keyValue.set(ACCOUNT_DELETION_CHECKPOINT_KEY, text);

beforeEach(async () => {
  cancelAccountDeletionBarrier();
  await keyValue.remove(ACCOUNT_DELETION_CHECKPOINT_KEY);
});

it('voids for good what began before a deletion', () => {
  const before = beginAccountDataOperation();
  expect(canCommitAccountDataOperation(before)).toBe(true);
  beginAccountDeletionBarrier();
  beginAccountDeletionBarrier();
  const during = beginAccountDataOperation();
  expect([during, canCommitAccountDataOperation(during), accountDataWritesAllowed()]).toEqual([null, false, false]);
  finishAccountDeletionBarrier();
  expect([canCommitAccountDataOperation(before), canCommitAccountDataOperation(during)]).toEqual([false, false]);
  expect(canCommitAccountDataOperation(beginAccountDataOperation())).toBe(true);
});

describe('the checkpoint', () => {
  it.each([
    ['', null],
    ['{"stage":"local-pending","extra":1}', { stage: 'local-pending' }],
    ['{"stage":"refused","reason":"stored-files","extra":1}', { stage: 'refused', reason: 'stored-files' }],
    [
      '{"stage":"remote-pending","uid":"u1","accountKind":"linked","extra":1}',
      { stage: 'remote-pending', uid: 'u1', accountKind: 'linked', extra: 1 },
    ],
  ])('reads %s', async (text, checkpoint) => {
    await store(text);
    expect(await readAccountDeletionCheckpoint()).toEqual(checkpoint);
  });

  it('asks the phone again when it could not be read', async () => {
    await store('{"stage":"local-pending"}');
    failOnce('keyValue.get');
    expect(await readAccountDeletionCheckpoint()).toEqual({ stage: 'local-pending' });
  });

  it.each(['null', 'no json', '{"stage":"refused","reason":"other"}', '{"stage":"remote-pending","accountKind":"linked"}'])(
    'refuses %s',
    async (text) => {
      await store(text);
      await expect(readAccountDeletionCheckpoint()).rejects.toThrow('account deletion checkpoint is invalid');
      expect(await accountDataTaskMayRun()).toBe(false);
    },
  );

  it('holds up background tasks while a deletion is pending', async () => {
    expect(await accountDataTaskMayRun()).toBe(true);
    await store('{"stage":"refused","reason":"staff-account"}');
    expect(await accountDataTaskMayRun()).toBe(true);
    failOnce('keyValue.get');
    failOnce('keyValue.get');
    expect(await accountDataTaskMayRun()).toBe(false);
    expect(accountDataWritesAllowed()).toBe(true);
    await store('{"stage":"local-pending"}');
    expect(await accountDataTaskMayRun()).toBe(false);
    expect(accountDataWritesAllowed()).toBe(false);
  });
});

it('wipes the known keys, the session and whatever else is the account’s', () => {
  const session = 'sb-kelvaron-7-auth-token';
  const existing = ['kelvaron.tripTiming.v1.yotei', 'kv.rec.activity', 'other.key'];
  expect(ACCOUNT_LOCAL_STORAGE_KEYS).toHaveLength(27);
  expect(localAccountWipeKeys(existing, 'https://Kelvaron-7.SUPABASE.co/rest')).toEqual([
    ...ACCOUNT_LOCAL_STORAGE_KEYS,
    session,
    `${session}-code-verifier`,
    `${session}-user`,
    'kelvaron.tripTiming.v1.yotei',
  ]);
  expect(['https://a.supabase.co.example', 'https://a.b.supabase.co', 'ftp://a.supabase.co', ''].flatMap(backendAuthStorageKeys)).toEqual(
    [],
  );
});

describe('the deletion sheet', () => {
  const at = (phase: AccountDeletionState['phase'], phrase = 'DELETE') => ({ phase, phrase });

  it.each([
    [at('closed'), { type: 'open' }, at('confirming', '')],
    [at('remote-error'), { type: 'type', value: 'DEL' }, at('remote-error', 'DEL')],
    [at('remote-error'), { type: 'close' }, at('closed', '')],
    [at('deleting-remote'), { type: 'remote-succeeded' }, at('cleaning-local')],
    [at('deleting-remote'), { type: 'remote-failed' }, at('remote-error')],
    [at('cleaning-local'), { type: 'local-failed' }, at('local-error')],
    [at('local-error'), { type: 'retry-local' }, at('cleaning-local')],
    [at('cleaning-local'), { type: 'local-succeeded' }, at('complete')],
  ] as const)('moves on from %o by %o', (state, action, next) => expect(accountDeletionReducer(state, action)).toEqual(next));

  it.each([
    [at('deleting-remote'), { type: 'type', value: 'x' }],
    [at('cleaning-local'), { type: 'close' }],
    [at('remote-error'), { type: 'open' }],
    [at('complete'), { type: 'retry-local' }],
    // Deletion on the server is not built in.
    [at('confirming'), { type: 'confirm' }],
  ] as const)('stays at %o on %o', (state, action) => expect(accountDeletionReducer(state, action)).toBe(state));
});

it('words the request to the operator', () => {
  expect(accountDeletionRequestText('id-1', 'en').split('\n')).toEqual([
    'To: support@kelvaron.example',
    'Subject: Kelvaron account deletion request',
    '',
    'Please delete the server-side Kelvaron account and related data for the authentication ID below.',
    'Authentication ID: id-1',
    'Please use this ID to identify the request.',
  ]);
  expect(accountDeletionRequestText('id-1', 'ja')).toContain('認証 ID: id-1');
});
