import type { PlanStep, TokenCounts } from '#api/cowork-protocol/notifications.ts';

/** An empty plan never is. */
export function isFinished(steps: readonly PlanStep[] = []): boolean {
  return steps.length > 0 && steps.every(({ status }) => status === 'completed');
}

/** The index of the step that the agent works on. */
export function currentStepOf(steps: readonly PlanStep[] = []): number | undefined {
  const index = steps.findIndex(({ status }) => status === 'inProgress');
  return index < 0 ? undefined : index;
}

/** The tokens that were used in between, never below 0. */
export function tokenUsageDelta(a: TokenCounts, b: TokenCounts): TokenCounts {
  const less = (name: keyof TokenCounts) => Math.max(0, a[name] - b[name]);
  return {
    totalTokens: less('totalTokens'),
    inputTokens: less('inputTokens'),
    cachedInputTokens: less('cachedInputTokens'),
    outputTokens: less('outputTokens'),
    reasoningOutputTokens: less('reasoningOutputTokens'),
  };
}
