import { onAuthEvent } from '@/backend/auth';
import { type ValueStore, valueStore } from '@/core/store';
import { appState } from '@/platform/appState';
import type { Undo } from '@/platform/undo';
import { clearFriendInvite, getPendingFriendInvite, queueFriendInvite, subscribeFriendInvite } from './friendLinks';
import { friendName } from './friendName';
import {
  acceptFriendInvite,
  createFriendInvite,
  type FriendInvite,
  type FriendInvitePreview,
  FriendsError,
  type FriendsList,
  listFriends,
  previewFriendInvite,
  removeFriend,
  revokeFriendInvite,
  updateFriendName,
} from './friendsService';

export type FriendsView = {
  list: FriendsList | null;
  loading: boolean;
  /** Something that the user asked for is under way. */
  busy: boolean;
  /** The code of the last failure. */
  error: string | null;
  notice: 'saved' | 'success' | null;
  /** The name as typed. */
  name: string;
  /** The invitation made here; the service does not tell its token again. */
  created: FriendInvite | null;
  /** Who sent the invitation that waits. */
  preview: FriendInvitePreview | null;
};

const INITIAL: FriendsView = {
  list: null,
  loading: true,
  busy: false,
  error: null,
  notice: null,
  name: '',
  created: null,
  preview: null,
};

const codeOf = (error: unknown): string => (error instanceof FriendsError ? error.code : 'unavailable');

/** What the friends screen does with the service, one action at a time. Whatever a newer one has overtaken is dropped. */
export class FriendsFlow {
  private readonly state: ValueStore<FriendsView> = valueStore(INITIAL);
  private readonly show = this.state.change;
  readonly get = this.state.get;
  readonly subscribe = this.state.subscribe;

  private focused = false;
  private user: string | null = null;
  private load: symbol | null = null;
  private look: symbol | null = null;
  private action: symbol | null = null;

  /** Until the undo is called. */
  follow(): Undo {
    const undos = [
      onAuthEvent((_event, session) => this.takeAccount(session && !session.user.is_anonymous ? session.user.id : null)),
      subscribeFriendInvite(() => void this.lookAtInvitation()),
      appState.onChange((inForeground) => {
        if (inForeground && this.focused) void this.reload();
      }),
    ];
    return () => {
      for (const undo of undos) undo();
      this.load = this.look = this.action = null;
    };
  }

  setFocused(focused: boolean): void {
    this.focused = focused;
    if (focused) void this.reload();
    else void this.lookAtInvitation();
  }

  type = (name: string): void => this.show({ name });

  /** The list stays in sight meanwhile. */
  reload = async (): Promise<void> => {
    const own = Symbol('load');
    this.load = own;
    this.show({ loading: true, error: null });
    try {
      const list = await listFriends();
      if (this.load !== own) return;
      this.show({ list, loading: false, name: this.get().name || list.publicName });
      await this.lookAtInvitation();
    } catch (error) {
      if (this.load === own) this.show({ list: null, loading: false, error: codeOf(error) });
    }
  };

  saveName = (): Promise<void> =>
    this.act(async (name, counts) => {
      await updateFriendName(name);
      if (counts()) this.finish('saved');
    });

  invite = (): Promise<void> =>
    this.act(async (publicName, counts) => {
      const created = await createFriendInvite(publicName);
      const { list } = this.get();
      if (counts()) this.show({ created, list: list && { ...list, publicName, inviteExpiresAt: created.expiresAt } });
    });

  revoke = (): Promise<void> =>
    this.act(async (_name, counts) => {
      await revokeFriendInvite();
      if (!counts()) return;
      this.show({ created: null });
      this.finish(null);
    });

  accept = (): Promise<void> =>
    this.act(async (name, counts) => {
      const invitation = getPendingFriendInvite();
      if (!invitation) return;
      await acceptFriendInvite(invitation.token, name);
      if (!counts()) return;
      this.cancelInvitation();
      this.finish('success');
    });

  remove = (id: string): Promise<void> =>
    this.act(async (_name, counts) => {
      await removeFriend(id);
      if (counts()) this.finish(null);
    });

  /** Whether the text was the link of an invitation, which now waits to be looked at. */
  review = (text: string): boolean => {
    const isInvitation = queueFriendInvite(text);
    if (!isInvitation) this.show({ error: 'invalid_invite' });
    return isInvitation;
  };

  cancelInvitation = (): void => {
    clearFriendInvite();
    this.show({ error: null });
  };

  fail = (error: string): void => this.show({ error });

  private finish(notice: FriendsView['notice']): void {
    this.show({ notice });
    void this.reload();
  }

  private async act(step: (name: string, counts: () => boolean) => Promise<void>): Promise<void> {
    if (this.action) return;
    const own = Symbol('action');
    const counts = () => this.action === own;
    this.action = own;
    this.show({ busy: true, error: null, notice: null });
    try {
      await step(friendName(this.get().name) ?? '', counts);
    } catch (error) {
      if (counts()) this.show({ error: codeOf(error) });
    }
    if (!counts()) return;
    this.action = null;
    this.show({ busy: false });
  }

  private takeAccount(user: string | null): void {
    if (user === this.user) return;
    this.user = user;
    this.load = this.look = this.action = null;
    this.state.set(INITIAL);
    if (this.focused) void this.reload();
  }

  /** Asks who sent the invitation that waits, as soon as the user could accept it. */
  private async lookAtInvitation(): Promise<void> {
    const own = Symbol('look');
    this.look = own;
    this.show({ preview: null });
    const invitation = getPendingFriendInvite();
    if (!invitation || !this.get().list || !this.focused) return;
    this.show({ error: null });
    try {
      const preview = await previewFriendInvite(invitation.token);
      if (this.look === own) this.show({ preview });
    } catch (error) {
      if (this.look === own) this.show({ error: codeOf(error) });
    }
  }
}
