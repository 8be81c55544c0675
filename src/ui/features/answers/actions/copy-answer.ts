import type { AssistantMessage } from '#chat-model/conversation.ts';
import { splitAnswerText } from '#chat-model/flair.ts';
import { getp } from '#mesh/services.ts';
import { indexCitations } from '../citations/citation-keys.ts';

/** For plain editors the markdown, for others the text as it is shown; both without marks of sources. */
export async function copyAnswer(answer: AssistantMessage, shown: Element | null): Promise<void> {
  await getp('platform-actions').copyToClipboard(
    toPlainText(answer),
    shown ? toHtml(shown) : undefined,
  );
}

export function toPlainText({ text, cited }: AssistantMessage): string {
  const keys = indexCitations(cited);
  return splitAnswerText(text)
    .map((part) => (part.type === 'text' ? part.text : ''))
    .join('')
    .replace(/[ \t]*\[([^[\]\s]{1,64})\](?!\()/g, (mark, key: string) =>
      keys.has(key) ? '' : mark,
    )
    .trim();
}

function toHtml(shown: Element): string {
  const copy = shown.cloneNode(true);
  if (!(copy instanceof Element)) return '';
  for (const control of copy.querySelectorAll('button')) control.remove();
  for (const element of copy.querySelectorAll('*')) {
    for (const name of element.getAttributeNames()) {
      if (name !== 'href') element.removeAttribute(name);
    }
  }
  return copy.innerHTML;
}
