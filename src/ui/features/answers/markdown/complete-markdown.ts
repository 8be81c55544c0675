/**
 * The end of a growing text as it will most likely go on: what is open is closed, and signs whose
 * meaning the next letters decide are left out. So no word changes its place or size afterwards.
 */
export function completeMarkdown(text: string): string {
  if (hasOpenFence(text)) return text;
  const lines = text.split('\n');
  const last = lines.pop() ?? '';
  // The beginning of a list, a heading, a quote or a line, or of a heading that is underlined.
  if (/^\s*(?:[-*+=_]{1,3}|#{1,6}|>|\d{1,9}[.)]?|`{1,2}|~{1,2})\s*$/.test(last)) {
    return lines.join('\n');
  }
  if (/^\s*\|/.test(last)) return completeTable(lines, last);
  return [...lines, completeLine(last)].join('\n');
}

function hasOpenFence(text: string): boolean {
  let fence = '';
  for (const [, mark = ''] of text.matchAll(/^\s*(`{3,}|~{3,})/gm)) {
    if (!fence) fence = mark;
    else if (mark.startsWith(fence)) fence = '';
  }
  return fence !== '';
}

/** A table is one only with its second line. */
function completeTable(lines: readonly string[], last: string): string {
  const isHead = !/^\s*\|/.test(lines.at(-1) ?? '');
  const isRule = !isHead && !/^\s*\|/.test(lines.at(-2) ?? '');
  if (!isHead && !isRule) return [...lines, completeLine(last)].join('\n');
  const head = isHead ? last : (lines.at(-1) ?? '');
  const cells = head
    .trim()
    .replace(/^\||\|$/g, '')
    .split('|').length;
  const before = isHead ? lines : lines.slice(0, -1);
  return [...before, `${completeLine(head).trimEnd()}`, `|${' --- |'.repeat(cells)}`].join('\n');
}

function completeLine(line: string): string {
  const withoutCode = line.replace(/`[^`]*`/g, (code) => ' '.repeat(code.length));
  const openCode = withoutCode.lastIndexOf('`');
  if (openCode >= 0) return openCode === line.length - 1 ? line.slice(0, -1) : `${line}\``;
  const bracket = withoutCode.lastIndexOf('[');
  const rest = bracket < 0 ? '' : withoutCode.slice(bracket);
  if (rest && !rest.includes(']')) return closeMarks(line.slice(0, bracket).trimEnd());
  // The address of a link isn't there yet: its words are.
  const link = /^\[([^\]]*)\]\([^)]*$/.exec(rest);
  if (link) return closeMarks(line.slice(0, bracket) + link[1]);
  return closeMarks(line);
}

function closeMarks(line: string): string {
  // Half of an opening or a closing mark.
  let closed = line
    .replace(/(?<=^|\s)(?:\*{1,3}|_{1,3}|~~?)$/, '')
    .replace(/(?<=\*\*\S.*[^*])\*$/, '**');
  const emphasis = closed.replaceAll('**', '').match(/(?<=^|\s)\*(?=\S)|(?<=\S)\*(?=\W|$)/g);
  if ((emphasis?.length ?? 0) % 2 === 1) closed = `${closed.trimEnd()}*`;
  for (const mark of ['**', '~~']) {
    if (closed.split(mark).length % 2 === 0) closed = closed.trimEnd() + mark;
  }
  return closed;
}
