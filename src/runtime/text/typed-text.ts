/** Null when nothing but blanks was typed. */
export function trimToNull(text: string | undefined): string | null {
  return text?.trim() || null;
}

/** The word that is being typed; "" right after a space. */
export function getLastWord(text: string): string {
  return text.slice(text.lastIndexOf(' ') + 1);
}
