export function copyText(_text: string): Promise<void> {
  throw new Error('clipboard is being written');
}
