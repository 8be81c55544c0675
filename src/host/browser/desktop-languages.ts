/**
 * The languages of the user's desktop, the preferred one first, as web pages hear them: "fr-CA", "fr". Empty
 * where the desktop names none.
 */
export function desktopLanguages(env: NodeJS.ProcessEnv): string[] {
  const locale = env.LC_ALL || env.LC_MESSAGES || env.LANG || '';
  // Somebody's list of languages counts only beside a language.
  const names = toTags(locale).length > 0 ? [...(env.LANGUAGE ?? '').split(':'), locale] : [];
  return [...new Set(names.flatMap(toTags))];
}

/** Of "fr_CA.UTF-8" or "fr_CA@euro"; none of "C" and of what isn't a language. */
function toTags(name: string): string[] {
  const [code = ''] = name.split(/[.@]/);
  if (!/^[a-z]{2,3}(?:_[A-Z]{2})?$/.test(code)) return [];
  return [code.replace('_', '-'), code.slice(0, code.search(/_|$/))];
}
