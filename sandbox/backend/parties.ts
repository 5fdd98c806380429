import { randomInt, randomUUID } from 'node:crypto';
import { CODE_ALPHABET, CODE_LENGTH } from '@/party/invitation/partyCode';
import { nowMs } from '../clock';

/** Whoever knows its id can listen, so that is as hard to guess as its code. */
type Party = { id: string; code: string; name: string; expires_at: string };

const LASTS_MS = 24 * 3_600_000;
let parties: (Party & { owner: string })[] = [];

export function forgetParties(): void {
  parties = [];
}

export function deletePartiesOf(account: string): void {
  parties = parties.filter(({ owner }) => owner !== account);
}

export function createParty(owner: string, name: string): Party {
  const code = Array.from({ length: CODE_LENGTH }, () => CODE_ALPHABET[randomInt(CODE_ALPHABET.length)]).join('');
  // With the six decimals of a database.
  const expires_at = new Date(nowMs() + LASTS_MS).toISOString().replace('Z', '000+00:00');
  const party = { id: randomUUID(), code, name, expires_at };
  parties.push({ ...party, owner });
  return party;
}

export const findParty = (code: unknown): Party[] => parties.filter((party) => party.code === code).map(({ owner: _, ...party }) => party);

export const isPartyOn = (id: string): boolean => parties.some((party) => party.id === id && Date.parse(party.expires_at) > nowMs());
