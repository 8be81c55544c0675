import { useRef, useState } from 'react';
import { t } from '#i18n/i18n.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { AgentLooks } from '#services/agentic-apps/contract.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { useIsShown } from '#ui/page/use-is-shown.ts';
import { useUpdateAgenticApp } from '../model/agent-changes.ts';

const log = tagged('agent-builder');

export type SavingState = 'saved' | 'saving' | 'error';

/** What the user changes in the agent by hand, saved at once. */
export function useAgentEdits(appId: string): {
  saving: SavingState;
  saveLooks: (changes: Partial<AgentLooks>) => Promise<boolean>;
} {
  const [saving, setSaving] = useState<SavingState>('saved');
  const { updateAgenticApp } = useUpdateAgenticApp();
  const isShown = useIsShown();
  /** Edits that are under way together end together: one that is saved doesn't hide one that isn't. */
  const edits = useRef({ count: 0, hasFailed: false });
  return {
    saving,
    /** True when the cloud has it. */
    async saveLooks(changes) {
      const { current } = edits;
      if (current.count === 0) current.hasFailed = false;
      current.count += 1;
      setSaving('saving');
      try {
        await updateAgenticApp({ appId, ...changes });
        return true;
      } catch (error) {
        log.errorLocal('An agent could not be changed', error);
        current.hasFailed = true;
        if (!isShown.current) {
          // Nobody is there whose field still has it.
          const lost = [changes.title, changes.summary, changes.icon].filter(Boolean).join(' · ');
          showSnackbar({ title: `${t('apps_v3_instructions_prompt_status_error')} · ${lost}` });
        }
        return false;
      } finally {
        current.count -= 1;
        if (current.count === 0) setSaving(current.hasFailed ? 'error' : 'saved');
      }
    },
  };
}
