import type { Handler } from './reply';

/**
 * Who answers what: a host, or a host and the beginning of a path. The longest match wins.
 * `export const terrainPacks: Handler` in a folder beside this file, one line here, and the app can reach it.
 */
export const HOSTS: Record<string, Handler> = {};

export function handlerFor(host: string, path: string): Handler | undefined {
  const address = host + path;
  const match = Object.keys(HOSTS)
    .filter((start) => address === start || address.startsWith(start.includes('/') ? start : `${start}/`))
    .sort((a, b) => b.length - a.length)[0];
  return match === undefined ? undefined : HOSTS[match];
}
