/** The address in its plain form, when it is one for the system's browser: http or https, with no user or password in it. */
export function webAddress(url: string): string {
  const { protocol, username, password, href } = new URL(url);
  if (!/^https?:$/.test(protocol) || username || password) throw new Error(`not an address for the browser: ${protocol}`);
  return href;
}
