import { findTexts } from '#ui/features/results/entry.ts';

/**
 * Finds what is typed, word by word. One or two letters count only where a word begins: nobody who
 * types "is" means "history". Scripts without capitals write no spaces, so there they count anywhere.
 */
export function findTypedWords(query: string): ReturnType<typeof findTexts> {
  const find = findTexts(query.split(' '));
  return (text) =>
    find(text).filter(
      ({ start, end }) => end - start > 2 || !/[\p{Lu}\p{Ll}]/u.test(text.charAt(start - 1)),
    );
}
