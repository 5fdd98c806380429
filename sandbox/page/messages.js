// What one phone shares as a text, every phone of this world receives.
const box = document.getElementById('messages');
const phone = () => document.getElementById('app').contentWindow.phone;
const OPENS_APP = /^https:\/\/kelvaron\.example\/((ja|zh-Hant)\/)?(buddy|friends|community\/activity|open)\//;
let sent = null;
let shown = '[]';

async function exchange() {
  const share = phone()?.lastShare ?? null;
  const isNew = share?.text && share !== sent;
  sent = share;
  const reply = await fetch('/~messages', isNew ? { method: 'POST', body: JSON.stringify(share) } : undefined);
  const messages = await reply.text();
  if (messages === shown) return;
  shown = messages;
  box.replaceChildren(...JSON.parse(messages).map(messageCard));
}

function messageCard(text) {
  const card = document.createElement('div');
  card.className = 'notice';
  const heading = document.createElement('b');
  heading.textContent = 'Message';
  const link = /https:\/\/\S+/.exec(text)?.[0];
  const words = document.createElement('span');
  words.className = 'words';
  words.textContent = text
    .split('\n')
    .filter((line) => line !== link)
    .join('\n');
  card.append(heading, words);
  if (link) card.append(document.createElement('br'), linkButton(link));
  return card;
}

function linkButton(link) {
  const button = document.createElement('button');
  button.textContent = 'Open the link';
  button.addEventListener('click', () => {
    if (OPENS_APP.test(link)) phone().openUrl(link);
    else window.open(link.replace('https://', '/~/'), '_blank');
  });
  return button;
}

exchange();
setInterval(exchange, 1000);
