import { useAtomValue } from 'jotai';
import { useEffect, useEffectEvent, useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { stacksAtom, useStacksV2Apis } from '#ui/features/stacks/entry.ts';
import { findStackOf } from './stack-of-teammate.ts';
import type { BriefTeammate } from './teammates.ts';

const log = tagged('daily-brief');

export type StackFromTeammate =
  | { status: 'idle' | 'creating' }
  /** With the id of its page. */
  | { status: 'ready'; sharingId: string };

/** Makes a stack of what somebody has written lately. The user learns of failures, and may try again. */
export function useCreateStackFromTeammate(teammate: BriefTeammate) {
  const useV2 = useStacksV2Apis();
  const [state, setState] = useState<StackFromTeammate>({ status: 'idle' });
  const stacks = useAtomValue(stacksAtom);
  const isCreating = state.status === 'creating';
  const find = useEffectEvent(() => findStackOf(teammate));
  // Made on an earlier visit, perhaps in an earlier run of the application, and perhaps deleted since.
  // biome-ignore lint/correctness/useExhaustiveDependencies: looks again when the stacks or the documents change
  useEffect(() => {
    if (!stacks || isCreating) return;
    let isCurrent = true;
    find().then(
      (stack) => {
        const sharingId = getStackShareId(stack);
        if (isCurrent) setState(sharingId ? { status: 'ready', sharingId } : { status: 'idle' });
      },
      (error: unknown) => log.warnLocal('The stack of a teammate is unknown', error),
    );
    return () => {
      isCurrent = false;
    };
  }, [stacks, isCreating, teammate]);

  const create = async () => {
    setState({ status: 'creating' });
    try {
      // Only few ever want it.
      const { createStackFromTeammate } = await import('./create-stack.ts');
      const stack = await createStackFromTeammate(teammate, useV2);
      const { namespace_id: stackId, sharing_id: sharingId } = stack;
      if (!stackId) {
        showSnackbar({ title: t('daily_briefing_stack_creation_missing_namespace') });
        return setState({ status: 'idle' });
      }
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
