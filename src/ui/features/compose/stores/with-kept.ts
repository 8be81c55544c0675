/**
 * What a colleague has changed or deleted since stays for the draft as it was, until the user chooses it again. Of
 * their own changes users know.
 */
export function withKept<Item extends { id: string; isOwned?: boolean }>(
  items: readonly Item[] = [],
  kept: Item | undefined,
): readonly Item[] {
  const isOwn = items.some(({ id, isOwned }) => id === kept?.id && isOwned);
  return kept && !isOwn ? [kept, ...items] : items;
}
