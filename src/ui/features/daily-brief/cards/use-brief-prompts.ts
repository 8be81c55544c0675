import { useAtomValue } from 'jotai';
import { useMemo } from 'react';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { type BriefPromptSettings, briefPromptSettingsAtom } from './brief-state.ts';

export interface BriefPrompts {
  /** Whose brief it is: the next user of this window has another. Undefined until it is known. */
  accountId: string | undefined;
  /** Of the account: the brief is written in it, and anew when the user chooses another. */
  locale: string | undefined;
  cards: BriefPromptSettings;
  /** The id of the prompt that writes the cards as prose. */
  narrativeId: string;
  /** The brief is written by an agent that looks around by itself. */
  isAgentic: boolean;
}

/** By which prompts the cloud writes this user's brief. */
export function useBriefPrompts(): BriefPrompts {
  const isAgentic = useFeatureEnabled('kwy_growth_2026_06_24_catch_me_up_agent_runtime');
  const settings = useAtomValue(briefPromptSettingsAtom);
  const { account_id: accountId, locale } = useAccount() ?? {};
  return useMemo(() => {
    const promptId = settings.promptId + (isAgentic ? '_agentic' : '');
    const narrativeId = isAgentic ? 'daily_brief_agentic_narrative' : 'daily_brief_narrative';
    return { accountId, locale, cards: { ...settings, promptId }, narrativeId, isAgentic };
  }, [accountId, locale, settings, isAgentic]);
}
