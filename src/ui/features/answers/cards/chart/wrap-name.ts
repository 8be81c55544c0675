/** The whole name on lines of so many letters. Words that are longer go on in the next one. */
export function wrapName(name: string, letters: number): string[] {
  const lines: string[] = [];
  for (const word of name.trim().split(/\s+/)) {
    const last = lines.at(-1);
    if (last !== undefined && last.length + 1 + word.length <= letters) {
      lines[lines.length - 1] = `${last} ${word}`;
      continue;
    }
    for (let start = 0; start < word.length; start += letters) {
      lines.push(word.slice(start, start + letters));
    }
  }
  return lines;
}
