import type { Stack } from '#api/records/stack.ts';
import { t } from '#i18n/i18n.ts';
import { createFilledStack, toWebLink } from '#ui/features/stack-adding/entry.ts';
import type { BriefTeammate } from './teammates.ts';

/** Makes a stack of what somebody has written lately. */
export async function createStackFromTeammate(
  { name, email, citations = [] }: BriefTeammate,
  useV2: boolean,
): Promise<Stack> {
  const links = citations.flatMap(({ url = '', title }) =>
    toWebLink(url) ? [{ url, metadata_title: title || url }] : [],
  );
  const newStack = {
    name: name ?? email ?? t('daily_briefing_teammate_documents'),
    description: '',
  };
  return (await createFilledStack({ newStack, links, useV2 })).stack;
}
