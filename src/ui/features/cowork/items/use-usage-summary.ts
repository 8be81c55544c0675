import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { useTranslation } from '#i18n/use-translation.ts';

/** What the calls of the model among some items took together. Undefined where nothing is told of it. */
export function useUsageSummary(items: readonly CoworkItem[]): string | undefined {
  const { t } = useTranslation();
  const sum = { inputTokens: 0, cachedInputTokens: 0, outputTokens: 0 };
  for (const item of items) {
    if (item.type !== 'coworkTokenUsage') continue;
    sum.inputTokens += item.usage.inputTokens;
    sum.cachedInputTokens += item.usage.cachedInputTokens;
    sum.outputTokens += item.usage.outputTokens;
  }
  const isTold = Object.values(sum).some((count) => count > 0);
  return isTold ? t('cowork_background_task_token_usage_breakdown', sum) : undefined;
}
