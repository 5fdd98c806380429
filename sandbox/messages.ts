import { bodyOf, type Call, json, type Reply } from './reply';

const SHOWN = 3;

/** What people have sent each other from their phones, the newest first. */
let messages: string[] = [];

export function forgetMessages(): void {
  messages = [];
}

/** `POST` sends a message: `{ text }`. */
export function messageService(call: Call): Reply {
  const text = call.method === 'POST' && bodyOf(call).text;
  if (typeof text === 'string') messages = [text, ...messages].slice(0, SHOWN);
  return json(messages);
}
