import { valueStore } from '@/core/store';
import type { Lang } from '@/core/text/text';
import * as chatService from './chatClient';
import {
  type ChatGuide,
  type ChatMessage,
  type ChatThread,
  chatError,
  GUIDE_CHAT_READY,
  GUIDE_NEW_ENQUIRIES_READY,
  mergeMessages,
  type NewConversation,
  TRANSLATION_CONSENT_VERSION,
  type TranslationConsent,
} from './chatClient';

export type ChatView = {
  /** Null until they have been loaded. */
  threads: readonly ChatThread[] | null;
  /** The open conversation; empty while the list shows. */
  threadId: string;
  messages: readonly ChatMessage[];
  /** The open conversation's first messages are on their way. */
  loading: boolean;
  /** What the user is writing. */
  text: string;
  /** A message or a new conversation is on its way. */
  busy: boolean;
  error: string;
  /** Why chat is switched off; else empty. */
  off: string;
  consent: TranslationConsent | null;
  picking: boolean;
  /** Whom one can write to; null until they have been loaded. */
  guides: readonly ChatGuide[] | null;
};

const NOTHING: ChatView = {
  threads: null,
  threadId: '',
  messages: [],
  loading: false,
  text: '',
  busy: false,
  error: '',
  off: '',
  consent: null,
  picking: false,
  guides: null,
};

type Message = { threadId: string; text: string; clientRef: string };

/** The conversations with guides. An answer that comes after the user has gone on changes nothing on the screen. */
export class ChatFlow {
  readonly view = valueStore(NOTHING);
  /** Counts what makes answers under way pointless for the screen: another conversation, the list, another account. */
  private generation = 0;
  private account = 0;
  /** How far the open conversation has been read. A sent message says nothing of what the guide wrote just before it. */
  private readTo = 0;
  /** A message that may or may not have arrived. Sent again, it keeps its reference. */
  private unsure: Message | null = null;
  private answeringConsent = false;
  /** The conversation that the unsent words belong to, also while the list shows. */
  private writingIn = '';

  constructor(
    private lang: Lang,
    private readonly service: typeof chatService = chatService,
    private readonly newEnquiries = GUIDE_NEW_ENQUIRIES_READY,
  ) {}

  private change(next: Partial<ChatView>): void {
    this.view.set({ ...this.view.get(), ...next });
  }

  private still(): () => boolean {
    const { generation } = this;
    return () => generation === this.generation;
  }

  private report(error: unknown): void {
    const { message } = error as Error;
    if (error instanceof chatService.ChatFailure && error.kind === 'off') this.change({ off: message, error: '' });
    else this.change({ error: message });
  }

  /** What a list brings beside its rows. An answer that the user is giving at this moment is newer. */
  private heard(consent: TranslationConsent | null): Partial<ChatView> {
    return { error: '', off: '', ...(!this.answeringConsent && { consent }) };
  }

  speak(lang: Lang): void {
    this.lang = lang;
  }

  write(text: string): void {
    this.change({ text });
  }

  async loadThreads(): Promise<void> {
    if (!GUIDE_CHAT_READY) return this.change({ off: chatError('off', this.lang), threads: [] });
    const isCurrent = this.still();
    try {
      const { threads, translate } = await this.service.listChatThreads(this.lang);
      if (isCurrent()) this.change({ threads, ...this.heard(translate) });
    } catch (error) {
      if (isCurrent()) this.report(error);
    }
  }

  open(threadId: string): void {
    this.generation++;
    this.readTo = 0;
    const text = threadId === this.writingIn ? this.view.get().text : '';
    this.writingIn = threadId;
    this.change({ threadId, messages: [], text, loading: true, error: '' });
  }

  close(): void {
    this.generation++;
    this.change({ threadId: '', messages: [], loading: false, error: '' });
  }

  /** Asks for what is new in the open conversation, and for the translations that were still awaited. */
  async loadMessages(): Promise<void> {
    const isCurrent = this.still();
    const { threadId, messages } = this.view.get();
    if (!threadId) return;
    const awaited = messages.flatMap(({ id, translation }) => (translation === 'pending' ? id : []));
    try {
      const reply = await this.service.loadChatMessages(this.lang, threadId, this.readTo, awaited);
      if (!isCurrent()) return;
      this.readTo = Math.max(this.readTo, ...reply.messages.map(({ at }) => at));
      const { threads, messages: held } = this.view.get();
      this.change({
        messages: mergeMessages(held, reply.messages),
        threads: threads?.map((thread) => (thread.id === threadId ? reply.thread : thread)),
        loading: false,
        ...this.heard(reply.translate),
      });
    } catch (error) {
      if (!isCurrent()) return;
      this.report(error);
      this.change({ loading: false });
    }
  }

  async send(): Promise<void> {
    const { threadId, threads, text: written, busy } = this.view.get();
    const text = written.trim();
    const thread = threads?.find(({ id }) => id === threadId);
    if (text === '' || busy || !thread || thread.status === 'closed') return;
    const isCurrent = this.still();
    if (this.unsure?.text !== text || this.unsure.threadId !== threadId) {
      this.unsure = { threadId, text, clientRef: `${threadId}-${Date.now()}-${Math.random().toString(36).slice(2, 8)}` };
    }
    const sent = this.unsure;
    this.change({ busy: true, error: '' });
    try {
      const message = await this.service.sendChatMessage(this.lang, threadId, text, sent.clientRef);
      // Also when the user has gone on: the same words later are a new message.
      if (this.unsure === sent) this.unsure = null;
      if (this.writingIn === threadId) this.change({ text: '' });
      if (isCurrent()) this.change({ messages: mergeMessages(this.view.get().messages, [message]) });
    } catch (error) {
      if (isCurrent()) this.report(error);
    } finally {
      this.change({ busy: false });
    }
  }

  /** Begins a conversation. Where new enquiries are off, only one about a booking. */
  async begin(conversation: NewConversation): Promise<void> {
    if (!GUIDE_CHAT_READY || !(this.newEnquiries || conversation.bookingId)) return;
    const isCurrent = this.still();
    this.change({ busy: true, error: '' });
    try {
      const thread = await this.service.openChatThread(this.lang, conversation);
      if (!isCurrent()) return;
      const others = (this.view.get().threads ?? []).filter(({ id }) => id !== thread.id);
      this.change({ picking: false, threads: [thread, ...others] });
      this.open(thread.id);
    } catch (error) {
      if (isCurrent()) this.report(error);
    } finally {
      this.change({ busy: false });
    }
  }

  async pick(area: string): Promise<void> {
    if (!this.newEnquiries) return;
    this.change({ picking: true, error: '' });
    if (this.view.get().guides) return;
    const isCurrent = this.still();
    try {
      const guides = await this.service.listChatGuides(this.lang, area);
      if (isCurrent()) this.change({ guides });
    } catch (error) {
      if (isCurrent()) this.report(error);
    }
  }

  stopPicking(): void {
    this.change({ picking: false, error: '' });
  }

  async answerConsent(on: boolean): Promise<void> {
    const { account } = this;
    const before = this.view.get().consent;
    this.answeringConsent = true;
    this.change({ consent: { available: true, ...before, on, asked: true, version: TRANSLATION_CONSENT_VERSION } });
    try {
      const consent = await this.service.answerChatTranslate(this.lang, on);
      if (account !== this.account) return;
      this.change({ consent });
      // The messages show the new choice.
      this.readTo = 0;
    } catch (error) {
      if (account !== this.account) return;
      this.change({ consent: before });
      this.report(error);
    } finally {
      if (account === this.account) this.answeringConsent = false;
    }
    await this.loadMessages();
  }

  /** Another account has conversations of its own. */
  changeAccount(): void {
    this.generation++;
    this.account++;
    this.unsure = null;
    this.answeringConsent = false;
    this.writingIn = '';
    this.change(NOTHING);
  }
}
