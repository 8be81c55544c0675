import type { AssistantMessage, ConversationMessage } from '#chat-model/conversation.ts';
import { type FlairEnvelope, splitAnswerText } from '#chat-model/flair.ts';
import { readOrchestratorResponse } from '#chat-model/orchestrator-response.ts';
import { getp } from '#mesh/services.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';
import { resultList, toShownResults } from '../cards/shown-results.ts';
import { indexCitations } from '../citations/citation-keys.ts';

/**
 * For plain editors the markdown, for others the text as it is shown; both without marks of sources. What was
 * found for it follows as a list of links.
 */
export async function copyAnswer(
  answer: AssistantMessage,
  found: readonly ShownResult[],
  shown: Element | null,
): Promise<void> {
  const list = found.map(toMarkdownItem).join('\n');
  await getp('platform-actions').copyToClipboard(
    [toPlainText(answer), list].filter(Boolean).join('\n\n'),
    shown ? toHtml(shown) + toHtmlList(found) : undefined,
  );
}

/** All results that an answer shows, also those that come only when the user asks for more. */
export function findResults(
  { jsonContent }: ConversationMessage,
  cards: readonly FlairEnvelope[],
): ShownResult[] {
  const inCards = cards.flatMap(({ payload_or_empty: content }) => {
    const component = content?.['.tag'] === 'payload' ? content.component : undefined;
    return component?.['.tag'] === 'search_results' ? (component.search_results ?? []) : [];
  });
  return toShownResults([...(readOrchestratorResponse(jsonContent)?.results ?? []), ...inCards]);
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

function toMarkdownItem({ title, url }: ShownResult): string {
  const name = title.replace(/\s+/g, ' ').replace(/[\\[\]]/g, '\\$&');
  if (!isWebAddress(url)) return `- ${name}`;
  const target = url.replace(/\s/g, '%20').replaceAll('(', '%28').replaceAll(')', '%29');
  return `- [${name}](${target})`;
}

function toHtmlList(found: readonly ShownResult[]): string {
  if (found.length === 0) return '';
  const list = document.createElement('ul');
  for (const { title, url } of found) {
    const item = list.appendChild(document.createElement('li'));
    if (isWebAddress(url)) {
      const link = item.appendChild(document.createElement('a'));
      link.setAttribute('href', url);
      link.textContent = title;
    } else {
      item.textContent = title;
    }
  }
  return list.outerHTML;
}

function isWebAddress(url: string | null | undefined): url is string {
  return /^https?:/i.test(url ?? '');
}

function toHtml(shown: Element): string {
  const copy = shown.cloneNode(true);
  if (!(copy instanceof Element)) return '';
  for (const control of copy.querySelectorAll(`button, .${resultList}`)) control.remove();
  for (const element of copy.querySelectorAll('*')) {
    for (const name of element.getAttributeNames()) {
      if (name !== 'href') element.removeAttribute(name);
    }
  }
  return copy.innerHTML;
}
