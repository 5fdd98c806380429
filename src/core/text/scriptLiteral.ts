/** A value as an expression for a script that runs in a web page. Older engines end a string at U+2028 and U+2029. */
export const scriptLiteral = (value: unknown): string =>
  JSON.stringify(value).replace(/[\u2028\u2029]/g, (separator) => `\\u${separator.charCodeAt(0).toString(16)}`);
