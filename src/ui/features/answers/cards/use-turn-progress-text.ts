/*
 * Puts the state of an agent's turn into one short translated text. The checks go from the outside
 * in: whether there is a turn, whether it has loaded, how it ended, and only then what it is
 * doing. A completed turn is told by its steps and tokens, a running one by its plan or a general
 * status.
 */
import { agentStatusForTurnProgress } from '#chat-model/cowork/agent-status.ts';
import { type CoworkTurnState, countSteps } from '#chat-model/cowork/turn-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';

/**
 * How far an agent is, in a few words. Undefined when nobody knows.
 *
 * @param turn undefined while it is looked for, null when there is none.
 */
export function useTurnProgressText(turn: CoworkTurnState | null | undefined): string | undefined {
  const { t } = useTranslation();
  const showsTokens = useFeatureEnabled('context_engine_2026_06_13_terminal_cost_display');
  // An undefined turn passes this check and gets the loading text below.
  if (turn === null || turn?.status === 'historical') return undefined;
  if (!turn || turn.status === 'loading') return t('cowork_background_task_loading_havlund_folder');
  if (turn.terminalState === 'failed') return t('cowork_status_failed');
  if (turn.terminalState === 'interrupted') return t('cowork_turn_cancelled');
  if (turn.terminalState === 'completed') {
    const count = countSteps(turn.items.values());
    const steps = count > 0 ? t('cowork_background_task_took_steps', { count }) : '';
    const tokens = showsTokens
      ? t('cowork_background_task_token_usage_breakdown', spent(turn))
      : '';
    // Empty parts are dropped so that no separator stands alone, and with both empty the result is
    // undefined rather than an empty string.
    return [steps, tokens].filter(Boolean).join(' · ') || undefined;
  }
  const step = turn.currentPlan?.steps.find(({ status }) => status === 'inProgress');
  const status = agentStatusForTurnProgress(turn.turnProgress);
  // Comes before the plan: an agent that waits for the user says so even while a step is in
  // progress.
  if (status === 'needsInput') return t('cowork_status_needs_input');
  return (
    step?.step ?? t(status === 'thinking' ? 'cowork_status_thinking' : 'cowork_status_working')
  );
}

/**
 * What was used since the baseline: a total of 1200 over a baseline of 900 gives 300. Missing
 * numbers count as 0.
 */
function spent({ tokenUsage }: CoworkTurnState) {
  const count = (name: 'inputTokens' | 'cachedInputTokens' | 'outputTokens') =>
    (tokenUsage?.total[name] ?? 0) - (tokenUsage?.baseline[name] ?? 0);
  return {
    inputTokens: count('inputTokens'),
    cachedInputTokens: count('cachedInputTokens'),
    outputTokens: count('outputTokens'),
  };
}
