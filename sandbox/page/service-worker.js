// Stands between the app and the world: a request for any other host goes to the sandbox, and the app sees the answer
// under the address it asked for.
self.addEventListener('install', () => self.skipWaiting());
self.addEventListener('activate', (event) => event.waitUntil(self.clients.claim()));
// A page loaded by a hard reload is controlled only when it asks.
self.addEventListener('message', (event) => event.waitUntil(self.clients.claim()));

self.addEventListener('fetch', (event) => {
  const url = new URL(event.request.url);
  if (url.protocol.startsWith('http') && url.origin !== self.location.origin) event.respondWith(forward(event.request, url));
});

async function forward(request, url) {
  const { method, headers, signal, redirect } = request;
  const body = method === 'GET' || method === 'HEAD' ? undefined : await request.arrayBuffer();
  const reply = await fetch(`/~/${url.host}${url.pathname}${url.search}`, { method, headers, body, signal, redirect });
  if (reply.type === 'opaqueredirect') return reply;
  const empty = [204, 205, 304].includes(reply.status);
  return new Response(empty ? null : reply.body, { status: reply.status, headers: reply.headers });
}
