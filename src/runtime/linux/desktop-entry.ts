/**
 * The main section of a ".desktop" file, by which programs tell a Linux desktop what they are. Its
 * values are still escaped. Those for a language have its name in their key: "Name[de]".
 */
export function readDesktopEntry(content: string): ReadonlyMap<string, string> {
  const fields = new Map<string, string>();
  let isMainSection = false;
  for (const line of content.split('\n')) {
    if (line.startsWith('[')) isMainSection = line.trim() === '[Desktop Entry]';
    const equals = line.indexOf('=');
    if (!isMainSection || equals < 1 || line.startsWith('#')) continue;
    const key = line.slice(0, equals).trim();
    if (!fields.has(key)) fields.set(key, line.slice(equals + 1).trim());
  }
  return fields;
}
