import { type BackendClient, backendClient } from '@/backend/client';
import { MAX_MEMBERS } from './partyService';
import { type BuddyPresence, mergePresence, type Party, placeOf } from './presence';

export type ChannelError = 'group_full' | 'channel_error';

type ChannelListener = {
  onState(party: Party): void;
  onError(error: ChannelError): void;
  /** The connection is there, for the first time or again. */
  onRecover(): void;
};

export type PresenceHandle = {
  /** Shows this to the party now, or as soon as the phone may. */
  track(payload: BuddyPresence): void;
  /** Shows what had to wait, and connects anew when the server has been silent for too long. */
  look(nowMs: number): void;
  /** Closes the connection after one last record. Answers whether the party has got to see that. */
  leave(last: BuddyPresence): Promise<boolean>;
  close(): void;
};

/** After so long without an answer the client library, whose timers stop behind a dark screen, is not waited for. */
const SILENCE_MS = 30_000;

/** The server passes on who is there in bundles of a second and a half: a record must outlive one to be seen. */
const SEEN_AFTER_MS = 2000;

/** The server closes the connection of a phone that shows more than five records within half a minute. */
const WINDOW_MS = 30_000;
const MAX_RECORDS = 5;

type Channel = Awaited<ReturnType<BackendClient['channel']>>;
type ChannelClient = Pick<BackendClient, 'channel' | 'removeChannel'>;

/** The key is the member under which the party sees what the phone shows. */
export const openChannel = (partyId: string, key: string, client: ChannelClient = backendClient): Promise<Channel> =>
  client.channel(`buddy:${partyId}`, { config: { presence: { key, enabled: true } } });

const remove = (channel: Channel, client: ChannelClient): void => void client.removeChannel(channel).catch(() => {});

/** Shows one last record and closes the connection. Answers whether the party has got to see it. */
async function closeWith(last: BuddyPresence, channel: Channel, client: ChannelClient): Promise<boolean> {
  const answer = await channel.track(last).catch(() => null);
  if (answer === 'ok') await new Promise<void>((resolve) => setTimeout(resolve, SEEN_AFTER_MS));
  remove(channel, client);
  return answer === 'ok';
}

/** The same for a phone that is no longer connected. */
export async function showLast(last: BuddyPresence, partyId: string, key: string): Promise<boolean> {
  const channel = await openChannel(partyId, key);
  const status = await new Promise((resolve) => channel.subscribe(resolve));
  if (status === 'SUBSCRIBED') return closeWith(last, channel, backendClient);
  remove(channel, backendClient);
  return false;
}

/** Takes part in a party's channel. Nobody sees the phone before it knows that there is room for it. */
export function joinPresence(
  partyId: string,
  key: string,
  listener: ChannelListener,
  client: ChannelClient = backendClient,
): PresenceHandle {
  /** The connection that counts, from the moment it is asked for; null once the phone has left. */
  let current: Promise<Channel> | null = null;
  let channel: Channel | null = null;
  let pending: BuddyPresence | null = null;
  let subscribed = false;
  let admitted = false;
  /** Since when the server owes an answer. */
  let silentSinceMs: number | null = null;
  let recentMs: number[] = [];
  let isWaiting = false;

  async function connect(): Promise<void> {
    close();
    silentSinceMs = Date.now();
    const opening = openChannel(partyId, key, client);
    current = opening;
    const opened = await opening;
    const isOpen = () => current === opening;
    if (!isOpen()) return remove(opened, client);
    channel = opened;
    opened.on('presence', { event: 'sync' }, () => {
      if (isOpen()) hear(opened.presenceState());
    });
    opened.subscribe((status) => {
      if (isOpen()) follow(status);
    });
  }

  function close(): void {
    current = null;
    subscribed = false;
    if (channel) remove(channel, client);
    channel = null;
  }

  function hear(state: Record<string, readonly unknown[]>): void {
    silentSinceMs = null;
    if (!admitted) {
      if (!Object.hasOwn(state, key) && Object.keys(state).length >= MAX_MEMBERS) {
        close();
        listener.onError('group_full');
        return;
      }
      admitted = true;
      publish();
    }
    listener.onState(mergePresence(state));
  }

  function follow(status: string): void {
    subscribed = status === 'SUBSCRIBED';
    if (subscribed) {
      silentSinceMs = null;
      publish();
      listener.onRecover();
    } else {
      silentSinceMs ??= Date.now();
      if (status !== 'CLOSED') listener.onError('channel_error');
    }
  }

  function publish(): void {
    if (!channel || !subscribed || !admitted || !pending) return;
    const nowMs = Date.now();
    recentMs = recentMs.filter((ms) => Math.abs(nowMs - ms) < WINDOW_MS);
    // A place can wait, its withdrawal cannot.
    isWaiting = recentMs.length >= (placeOf(pending) ? MAX_RECORDS - 1 : MAX_RECORDS);
    if (isWaiting) return;
    recentMs.push(nowMs);
    silentSinceMs ??= nowMs;
    const asked = channel;
    asked.track(pending).then(
      (answer) => {
        if (answer === 'ok' && asked === channel) silentSinceMs = null;
      },
      () => {},
    );
  }

  void connect();
  return {
    track(payload) {
      pending = payload;
      publish();
    },
    look(nowMs) {
      if (isWaiting) publish();
      if (!current || silentSinceMs === null || nowMs - silentSinceMs < SILENCE_MS) return;
      listener.onError('channel_error');
      void connect();
    },
    async leave(last) {
      const parting = subscribed && admitted ? channel : null;
      if (parting) channel = null;
      close();
      return parting !== null && closeWith(last, parting, client);
    },
    close,
  };
}
