/** A path as the phone's modules take it: they decode the text, so that a name with "%", "#" or a space needs encoding first. */
export function fileUri(path: string): string {
  return encodeURI(path).replace(/[?#]/g, encodeURIComponent);
}
