import { useRef, useState } from 'react';
import { tagged } from '#runtime/logging/logger.ts';
import type { AgentLooks } from '#services/agentic-apps/contract.ts';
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
        return false;
      } finally {
        current.count -= 1;
        if (current.count === 0) setSaving(current.hasFailed ? 'error' : 'saved');
      }
    },
  };
}
