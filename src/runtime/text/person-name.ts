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

/** For narrow places: "Maya Lindqvist" is "Maya L.", and a name in Han characters "王 小明". */
export function getShortDisplayName(name: string): string {
  const plain = name.replace(/[\p{P}\p{S}]/gu, '').trim() || name;
  const words = plain.split(/\s+/).filter(Boolean);
  const [first = ''] = words;
  const [initial = ''] = words.length > 1 ? (words.at(-1) ?? '') : '';
  if (!initial) return name;
  return /\p{Script=Han}/u.test(initial) ? `${initial} ${first}` : `${first} ${initial}.`;
}
