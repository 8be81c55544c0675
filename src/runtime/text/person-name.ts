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
