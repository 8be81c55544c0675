import type { Account } from '#services/vesk-auth/contract.ts';

/** As the person wrote it, else made of its parts; empty when the account has none. */
export function getDisplayName({ name }: Account): string {
  return name?.display_name || `${name?.given_name ?? ''} ${name?.surname ?? ''}`.trim();
}

/** First letters of the first and the last word: "Maya Lindqvist" is "ML". */
export function getInitials(name: string): string {
  const words = name.split(/\s+/).filter(Boolean);
  const letters = words.length > 1 ? [words[0], words.at(-1)] : words;
  return letters.map((word) => [...(word ?? '')][0]?.toLocaleUpperCase() ?? '').join('');
}

const eastAsian = /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}\p{Script=Hangul}]/u;

/**
 * For narrow places: "Maya Lindqvist" is "Maya L.". One sign of an East Asian name would be another name, so these
 * stay whole. Only "小明 王" has the family's name at the end, and is "王 小明".
 *
 * @param locale in which names are read. Japanese ones begin with that of the family, as "石田 健" does.
 */
export function getShortDisplayName(name: string, locale = ''): string {
  const plain = name.replace(/[\p{P}\p{S}]/gu, '').trim() || name;
  const words = plain.split(/\s+/).filter(Boolean);
  const [first = ''] = words;
  const last = (words.length > 1 && words.at(-1)) || '';
  if (!last) return name;
  if (!eastAsian.test(plain)) return `${first} ${[...last][0]}.`;
  const isFamilyLast = /^\p{Script=Han}$/u.test(last) && !locale.startsWith('ja');
  return isFamilyLast ? `${last} ${first}` : name;
}
