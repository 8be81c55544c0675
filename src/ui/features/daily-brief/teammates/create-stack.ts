import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { newTemporaryId } from '#stack-model/temporary-ids.ts';
import { createFilledStack, toWebLink } from '#ui/features/stack-adding/entry.ts';
import { findStackOf, forgetStackOf, rememberStackOf } from './stack-of-teammate.ts';
import type { BriefTeammate } from './teammates.ts';

/** Makes a stack of what somebody has written lately. */
export async function createStackFromTeammate(
  teammate: BriefTeammate,
  useV2: boolean,
): Promise<Stack> {
  // Right after a start, the button may be there before the user's stacks are.
  const known = await findStackOf(teammate);
  if (known) return known;
  const { name, email, citations = [] } = teammate;
  const links = citations.flatMap(({ url = '', title }) =>
    toWebLink(url) ? [{ url, metadata_title: title || url }] : [],
  );
  const newStack = {
    name: name ?? email ?? t('daily_briefing_teammate_documents'),
    description: '',
  };
  const namespaceId = newTemporaryId();
  await rememberStackOf(teammate, namespaceId);
  try {
    return (await createFilledStack({ newStack, links, useV2, namespaceId })).stack;
  } catch (error) {
    await forgetStackOf(teammate);
    throw error;
  }
}
