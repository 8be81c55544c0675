/** Formats with the signs that markdown has for them, and the tags that always work. */
export const formatTags = [
  ['bold', 'strong', '**'],
  ['italic', 'em', '*'],
  ['strikethrough', 'del', '~~'],
  ['highlight', 'mark', '=='],
  // Without a tag they would be lost: 10³ would become 103.
  ['underline', 'u', undefined],
  ['subscript', 'sub', undefined],
  ['superscript', 'sup', undefined],
] as const;

export type Format = (typeof formatTags)[number][0] | 'code';

/** A part of a line whose letters all have the same formats. */
export interface Run {
  text: string;
  formats: ReadonlySet<Format>;
  link?: RunLink | undefined;
}

/** The same object for all parts of one link. */
export interface RunLink {
  url: string;
  title?: string;
}

/** Parts without letters go. */
export function joinAlike(parts: readonly Run[]): Run[] {
  const runs: Run[] = [];
  for (const { text, formats, link } of parts) {
    const last = runs.at(-1);
    if (!text) continue;
    if (last && last.link === link && hasSame(last.formats, formats)) {
      runs[runs.length - 1] = { ...last, text: last.text + text };
    } else {
      runs.push({ text, formats, link });
    }
  }
  return runs;
}

function hasSame(one: ReadonlySet<Format>, other: ReadonlySet<Format>): boolean {
  return one.size === other.size && [...one].every((format) => other.has(format));
}
