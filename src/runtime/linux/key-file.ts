/**
 * Sections of "key=value" lines, as desktop entries, icon themes and many settings files have them.
 * Values stay as they are written.
 */
export type KeyFile = ReadonlyMap<string, ReadonlyMap<string, string>>;

export function readKeyFile(content: string): KeyFile {
  const sections = new Map<string, Map<string, string>>();
  let section: Map<string, string> | undefined;
  for (const line of content.split('\n')) {
    const [, name] = /^\[(.+)\]\s*$/.exec(line) ?? [];
    if (name !== undefined) {
      section = sections.get(name) ?? new Map();
      sections.set(name, section);
      continue;
    }
    const equals = line.indexOf('=');
    const key = line.slice(0, equals).trim();
    if (equals < 1 || line.startsWith('#') || line.startsWith(';') || section?.has(key)) continue;
    section?.set(key, line.slice(equals + 1).trim());
  }
  return sections;
}
