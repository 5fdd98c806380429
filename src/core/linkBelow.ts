/** Reads a text as a link below the given origin; null for other origins and for links that carry a user, password or query. */
export function linkBelow(origin: string, text: string): { path: string; fragment: string } | null {
  try {
    const url = new URL(text.trim());
    if (url.origin !== origin || url.username || url.password || url.search) return null;
    return { path: url.pathname, fragment: url.hash.slice(1) };
  } catch {
    return null;
  }
}
