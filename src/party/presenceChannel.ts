import { type BackendClient, backendClient } from '@/backend/client';
import { MAX_MEMBERS } from './partyService';
import { type BuddyPresence, mergePresence, type Party } from './presence';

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
  /** Connects anew when the server has been silent for too long. */
  look(nowMs: number): void;
  leave(): void;
};

/** After so long without an answer the client library, whose timers stop behind a dark screen, is not waited for. */
const SILENCE_MS = 30_000;

type Channel = Awaited<ReturnType<BackendClient['channel']>>;
type ChannelClient = Pick<BackendClient, 'channel' | 'removeChannel'>;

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

  async function connect(): Promise<void> {
    close();
    silentSinceMs = Date.now();
    const opening = client.channel(`buddy:${partyId}`, { config: { presence: { key } } });
    current = opening;
    const opened = await opening;
    const isOpen = () => current === opening;
    if (!isOpen()) return remove(opened);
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
    if (channel) remove(channel);
    channel = null;
  }

  function remove(channel: Channel): void {
    client.removeChannel(channel).catch(() => {});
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
    silentSinceMs ??= Date.now();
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
      if (!current || silentSinceMs === null || nowMs - silentSinceMs < SILENCE_MS) return;
      listener.onError('channel_error');
      void connect();
    },
    leave: close,
  };
}
