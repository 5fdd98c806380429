import { randomUUID } from 'node:crypto';
import type { WebSocket } from 'ws';
import { accountOf } from './accounts';
import { isPartyOn } from './parties';

/** What the client library sends and expects, each as one JSON text. */
type Message = { topic: string; event: string; payload: Record<string, unknown>; ref: string | null };
type Tracked = Record<string, unknown> & { phx_ref: string };
/** One connection on one channel; `tracked` is what it shows of itself to the others. */
type Member = { socket: WebSocket; topic: string; key: string; tracked: Tracked | null };

let members: Member[] = [];

const tell = (socket: WebSocket, topic: string, event: string, payload: object, ref: string | null = null): void =>
  socket.send(JSON.stringify({ topic, event, payload, ref }));

/** Parties have channels with presence: whoever is on one learns what the others track there. */
export function realtime(socket: WebSocket): void {
  socket.on('message', (data) => {
    const message: Message = JSON.parse(String(data));
    const { topic, event, ref } = message;
    const answer = (status: 'ok' | 'error') => tell(socket, topic, 'phx_reply', { status, response: {} }, ref);
    if (event === 'heartbeat' || event === 'access_token') return answer('ok');
    if (event === 'phx_join') {
      leave((member) => member.socket === socket && member.topic === topic);
      if (!mayJoin(message)) return answer('error');
      members.push({ socket, topic, key: keyFrom(message), tracked: null });
      answer('ok');
      return tell(socket, topic, 'presence_state', presenceOf(members.filter((member) => member.topic === topic)));
    }
    const self = members.find((member) => member.socket === socket && member.topic === topic);
    if (!self) return answer('error');
    if (event === 'phx_leave') leave((member) => member === self);
    if (event === 'presence') track(self, message.payload);
    answer('ok');
  });
  socket.on('close', () => leave((member) => member.socket === socket));
}

function mayJoin({ topic, payload }: Message): boolean {
  const caller = accountOf({ headers: { authorization: String(payload.access_token) } });
  return caller !== null && isPartyOn(topic.replace('realtime:buddy:', ''));
}

function keyFrom({ payload }: Message): string {
  const config = payload.config as { presence?: { key?: string } } | undefined;
  return config?.presence?.key || randomUUID();
}

function track(self: Member, { event, payload }: Message['payload']): void {
  const before = presenceOf([self]);
  self.tracked = event === 'track' ? { ...(payload as object), phx_ref: randomUUID() } : null;
  spread(self.topic, presenceOf([self]), before);
}

function leave(goes: (member: Member) => boolean): void {
  const gone = members.filter(goes);
  members = members.filter((member) => !goes(member));
  for (const member of gone) spread(member.topic, {}, presenceOf([member]));
}

/** Tells a channel who came and who went; a changed record goes and comes. */
function spread(topic: string, joins: Presence, leaves: Presence): void {
  if (Object.keys({ ...joins, ...leaves }).length === 0) return;
  for (const member of members) if (member.topic === topic) tell(member.socket, topic, 'presence_diff', { joins, leaves });
}

type Presence = Record<string, { metas: Tracked[] }>;

function presenceOf(some: readonly Member[]): Presence {
  const presence: Presence = {};
  for (const { key, tracked } of some) {
    if (!tracked) continue;
    presence[key] ??= { metas: [] };
    presence[key].metas.push(tracked);
  }
  return presence;
}
