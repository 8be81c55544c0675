/** The name without its last ending. A hidden file, such as ".profile", has none. */
export function fileNameWithoutExtension(name: string): string {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? name.slice(0, dot) : name;
}

/** The last ending without its dot; "" when there is none. */
export function fileExtension(name: string): string {
  const dot = name.lastIndexOf('.');
  return dot > 0 ? name.slice(dot + 1) : '';
}

/** What tells the kind of a file, in small letters: its ending, or all of a name such as "Makefile". */
export function fileKindFromName(name: string): string {
  return (fileExtension(name) || name.replace(/^\./, '')).toLowerCase();
}

/**
 * The name as people should see it. Signs that turn the direction of writing let "a.exe" end in "pdf",
 * and line breaks hide what follows: a mark stands in their place.
 */
export function shownFileName(name: string): string {
  return name.replaceAll(/[\p{Cc}\u202A-\u202E\u2066-\u2069]/gu, '\uFFFD');
}
