// What the guides do with the requests that the phone has sent, and the links in the e-mails that their guests get.
const box = document.getElementById('requests');
const phone = () => document.getElementById('app').contentWindow.phone;
let shown = '';

async function exchange(order) {
  const reply = await fetch('/~guides', order && { method: 'POST', body: JSON.stringify(order) });
  const requests = await reply.json();
  const key = JSON.stringify(requests);
  if (key === shown) return;
  shown = key;
  box.replaceChildren(...requests.map(requestCard));
}

function requestCard({ id, title, guest, guide, state, link, answers }) {
  const card = document.createElement('div');
  card.className = 'notice';
  const heading = document.createElement('b');
  heading.textContent = title;
  const mail = document.createElement('button');
  mail.textContent = 'Open the link from the e-mail';
  mail.addEventListener('click', () => phone().openUrl(`https://kelvaron.example/open/activity/#url=${encodeURIComponent(link)}`));
  card.append(heading, `${guest}: ${state.replaceAll('_', ' ')}`, document.createElement('br'), mail);
  if (answers.length > 0) card.append(answerBox(id, guide, answers));
  return card;
}

function answerBox(id, guide, answers) {
  const select = document.createElement('select');
  select.setAttribute('aria-label', `Answer as ${guide}`);
  select.append(new Option(`Answer as ${guide} …`, ''), ...answers.map(({ answer, label }) => new Option(label, answer)));
  select.addEventListener('change', () => exchange({ id, answer: select.value }));
  return select;
}

exchange();
setInterval(exchange, 2000);
