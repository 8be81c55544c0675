import { firstValueFrom } from 'rxjs';
import { parseFileContextPrefix } from '#chat-model/cowork/file-context.ts';
import { get, getp } from '#mesh/services.ts';
import { type KeptField, keepUnsentText } from '#ui/thread/prompt/keep-unsent-text.ts';

const sessionPrefix = 'cowork:';

/** Where the field of a session keeps what isn't sent yet. */
export const fieldOfSession = (sessionId: string) => `${sessionPrefix}${sessionId}`;

/** Has what is written to an agent on the disk as well, until the agent has it. */
export function keepPrompt(fieldId: string): KeptField {
  const isOfSession = fieldId.startsWith(sessionPrefix);
  return keepUnsentText(
    fieldId,
    isOfSession ? (text) => hasPrompt(fieldId.slice(sessionPrefix.length), text) : undefined,
  );
}

/** Whether the user has said this to the session's agent last. */
async function hasPrompt(sessionId: string, text: string): Promise<boolean> {
  const id = await getp('cowork-agent').sessionEnsure(sessionId);
  const { items } = await firstValueFrom(get('cowork-agent').sessionObserveState(id));
  const last = items
    .flatMap((change) => (change.type === 'item' ? change.item : []))
    .findLast((item) => item.type === 'userMessage');
  const said = last?.type === 'userMessage' ? last.content.map((part) => part.text) : [];
  return parseFileContextPrefix(said.join('\n')).userMessage === text;
}
