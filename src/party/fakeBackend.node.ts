import type { RealtimeChannelOptions } from '@supabase/realtime-js';
import type { BackendClient } from '@/backend/client';
import type { BuddyPresence } from './presence';

type Channel = Awaited<ReturnType<BackendClient['channel']>>;

/** A party's channel whose server is the test. */
class FakeChannel {
  readonly tracked: BuddyPresence[] = [];
  isJoined = false;
  isRemoved = false;
  /** It answers nothing. */
  isSilent = false;
  private state: Record<string, unknown[]> = {};
  private hearSync = () => {};
  private hearStatus = (_status: string) => {};

  constructor(
    readonly name: string,
    /** Under which the others see what is tracked. */
    readonly key?: string,
  ) {}

  on(_type: 'presence', _filter: { event: 'sync' }, hear: () => void) {
    this.hearSync = hear;
  }
  subscribe(hear: (status: string) => void) {
    this.isJoined = true;
    this.hearStatus = hear;
  }
  presenceState = () => this.state;
  track(payload: BuddyPresence): Promise<string> {
    this.tracked.push(payload);
    return this.isSilent ? new Promise(() => {}) : Promise.resolve('ok');
  }

  report(status: 'SUBSCRIBED' | 'CHANNEL_ERROR' | 'TIMED_OUT' | 'CLOSED'): void {
    this.hearStatus(status);
  }
  sync(state: Record<string, unknown[]>): void {
    this.state = state;
    this.hearSync();
  }
}

export class FakeBackend {
  channels: FakeChannel[] = [];

  channel = async (name: string, options?: RealtimeChannelOptions): Promise<Channel> => {
    const channel = new FakeChannel(name, options?.config.presence?.key);
    this.channels.push(channel);
    return channel as unknown as Channel;
  };
  removeChannel = async (channel: Channel): Promise<'ok'> => {
    (channel as unknown as FakeChannel).isRemoved = true;
    return 'ok';
  };
}
