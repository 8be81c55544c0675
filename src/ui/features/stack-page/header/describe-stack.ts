/*
 * Puts a stack's items before the assistant as documents and resolves to the text of its last
 * snapshot. The answer comes as a stream in which later values replace earlier ones.
 */
import { fromEvent, lastValueFrom, map, takeUntil } from 'rxjs';
import { type ChatSource, chatSourceToDocument } from '#chat-model/chat-source.ts';
import { t } from '#i18n/i18n.ts';
import { get } from '#mesh/services.ts';
import type { ConversationSnapshot } from '#services/hvk-api/contract.ts';

const scenario = 'stack_description';

/**
 * What the assistant would write as the description of a stack with these items. Empty when it has
 * nothing to say.
 */
export async function describeStack(
  stackName: string,
  shareId: string,
  sources: readonly ChatSource[],
  signal: AbortSignal,
): Promise<string> {
  if (sources.length === 0) return '';
  const question = t('stack_description_generation_prompt', { stackName });
  const documents = sources.map(chatSourceToDocument);
  const answers = get('hvk-api').grpc.getConversationResponse(
    ...[question, undefined, undefined, undefined, scenario, undefined, undefined, documents],
    ...[['summarize'], undefined],
    { clientScenario: scenario, clientScenarioId: shareId },
    { searchTarget: { case: 'noSearch', value: {} } },
    true,
  );
  // An abort completes the stream instead of failing it, so the promise resolves to the latest
  // text so far, or to an empty one if none has come.
  return lastValueFrom(
    answers.pipe(
      takeUntil(fromEvent(signal, 'abort')),
      map((answer) => {
        if ('error' in answer) throw new Error('The assistant has not described the stack');
        return latestText(answer);
      }),
    ),
    { defaultValue: '' },
  );
}

function latestText({ messages }: ConversationSnapshot): string {
  const texts = messages.flatMap(({ messageType }) =>
    messageType.case === 'assistantMessage' ? messageType.value.text : [],
  );
  // Skips messages that are still empty: of `['One ', '']` the result is `One`.
  return texts.findLast(Boolean)?.trim() ?? '';
}
