import { jsonOf, rowsOf } from '@/core/json';
import { storedValue } from '@/core/storedValue';
import { buddyInviteExpired, type Membership, readMembership } from './partyService';
import { withoutPlace } from './presence';
import { showLast } from './presenceChannel';

const AGAIN_MS = 60_000;

/** Parties that this phone has left without their knowing: they still show where it was. */
const owed = storedValue<readonly Membership[]>('kelvaron.buddy.left', [], (text) => rowsOf(jsonOf(text), readMembership), JSON.stringify);
let next: ReturnType<typeof setTimeout> | undefined;

/** What is stored must be known before it is changed. */
async function change(update: (list: readonly Membership[]) => Membership[]): Promise<void> {
  await owed.load();
  owed.set(update(owed.get()));
}

/** `said`: whether the party has heard it over the connection that was open. If not, it is told as soon as there is signal. */
export async function sayGoodbye(left: Membership, said: Promise<boolean>): Promise<void> {
  await change((list) => [...list, left]);
  if (await said) await takeBackGoodbye(left);
  else await sayOwedGoodbyes();
}

export async function sayOwedGoodbyes(): Promise<void> {
  await owed.load();
  for (const left of owed.get()) {
    const { group, name, key } = left;
    if (buddyInviteExpired(group.expiresAt) || (await showLast(withoutPlace(name), group.id, key))) await takeBackGoodbye(left);
  }
  clearTimeout(next);
  if (owed.get().length > 0) next = setTimeout(sayOwedGoodbyes, AGAIN_MS);
}

/** Nothing is owed to a party that knows, or that the phone has joined again. */
export const takeBackGoodbye = ({ group, key }: Membership): Promise<void> =>
  change((list) => list.filter((other) => other.group.id !== group.id || other.key !== key));
