import { useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { addToStack, planPlaces, toWebLink } from '#ui/features/stack-adding/entry.ts';
import { useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import type { BriefTeammate } from './teammates.ts';

export type StackFromTeammate =
  | { status: 'idle' | 'creating' }
  /** With the id of its page. */
  | { status: 'ready'; sharingId: string };

/** Makes a stack of what somebody has written lately. The user learns of failures, and may try again. */
export function useCreateStackFromTeammate({ name, email, citations = [] }: BriefTeammate) {
  const useV2 = useStacksV2Apis();
  const [state, setState] = useState<StackFromTeammate>({ status: 'idle' });

  const create = async () => {
    setState({ status: 'creating' });
    try {
      const stack = await getp('stacks').createStack({
        name: name ?? email ?? t('daily_briefing_teammate_documents'),
        description: '',
      });
      const { namespace_id: stackId, sharing_id: sharingId } = stack;
      if (!stackId) {
        showSnackbar({ title: t('daily_briefing_stack_creation_missing_namespace') });
        return setState({ status: 'idle' });
      }
      const links = citations.flatMap(({ url = '', title }) =>
        toWebLink(url) ? [{ url, metadata_title: title || url }] : [],
      );
      const { keys } = await planPlaces({ stack, count: links.length });
      await addToStack({
        ...{ stack, useV2 },
        links: links.map((link, index) => ({ ...link, sort_key: keys[index] ?? '' })),
      });
      if (!sharingId) {
        showSnackbar({ title: t('daily_briefing_stack_creation_missing_sharing_id') });
        return setState({ status: 'idle' });
      }
      setState({ status: 'ready', sharingId });
    } catch (error) {
      const message = 'Failed to create stack from Daily Briefing teammate';
      reportLogOnlyError(ensureErrorObject(error), message);
      showSnackbar({ title: t('daily_briefing_create_stack_error') });
      setState({ status: 'idle' });
    }
  };
  return { state, create };
}
