/** Changes one place of a generated file, and fails the build when a newer template no longer has it. */
export function replaceOnce(text, pattern, replacement) {
  if (!pattern.test(text)) throw new Error(`${pattern} not found in a generated file of the Android project`);
  return text.replace(pattern, replacement);
}
