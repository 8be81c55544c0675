/*
 * Turns a teammate's citations into links, asks planPlaces for as many places as there are links,
 * and adds them in one call, in the order of the citations.
 */
import type { Stack } from '#api/records/stack.ts';
import { addToStack, planPlaces, toWebLink } from '#ui/features/stack-adding/entry.ts';
import type { BriefTeammate } from './teammates.ts';

/** Puts what somebody has written lately into a new stack. */
export async function fillStack(
  stack: Stack,
  { citations = [] }: BriefTeammate,
  useV2: boolean,
): Promise<void> {
  // A url that toWebLink turns down yields nothing, so the count and the indexes of the keys below
  // match the links that are left.
  const links = citations.flatMap(({ url = '', title }) =>
    toWebLink(url) ? [{ url, metadata_title: title || url }] : [],
  );
  const { keys } = await planPlaces({ stack, count: links.length });
  await addToStack({
    stack,
    useV2,
    links: links.map((link, index) => ({ ...link, sort_key: keys[index] ?? '' })),
  });
}
