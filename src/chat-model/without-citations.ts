/** For texts beside which nobody sees what the numbers in brackets stand for. */
export function withoutCitations(text: string): string {
  return text.replace(/[ \t]*\[\d+\](?!\()/g, '');
}
