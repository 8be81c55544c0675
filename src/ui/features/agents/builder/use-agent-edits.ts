import { useState } from 'react';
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
  return {
    saving,
    /** True when the cloud has it. */
    async saveLooks(changes) {
      setSaving('saving');
      try {
        await updateAgenticApp({ appId, ...changes });
        setSaving('saved');
        return true;
      } catch (error) {
        void log.errorLocal('An agent could not be changed', error);
        setSaving('error');
        return false;
      }
    },
  };
}
