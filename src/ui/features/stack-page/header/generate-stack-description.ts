import { fromEvent, lastValueFrom, takeUntil } from 'rxjs';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { t } from '#i18n/i18n.ts';
import { readByAssistant } from '#ui/features/stack-sharing/entry.ts';

/**
 * What the assistant would write as the description of a stack with these items. Empty when it has
 * nothing to say.
 */
export async function generateStackDescription(
  stackName: string,
  shareId: string,
  sources: readonly ChatSource[],
  signal: AbortSignal,
): Promise<string> {
  if (sources.length === 0) return '';
  const answer = readByAssistant({
    question: t('stack_description_generation_prompt', { stackName }),
    sources,
    scenario: 'stack_description',
    scenarioId: shareId,
  });
  return lastValueFrom(answer.pipe(takeUntil(fromEvent(signal, 'abort'))), { defaultValue: '' });
}
