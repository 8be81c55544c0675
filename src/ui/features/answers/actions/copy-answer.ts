import type { AssistantMessage, ConversationMessage } from '#chat-model/conversation.ts';
import { type FlairComponent, type FlairEnvelope, splitAnswerText } from '#chat-model/flair.ts';
import { readOrchestratorResponse } from '#chat-model/orchestrator-response.ts';
import { getp } from '#mesh/services.ts';
import { keepDirection } from '#runtime/text/keep-direction.ts';
import type { ShownResult } from '#ui/features/results/entry.ts';
import type { CopiedChart } from '../cards/chart/copy-chart.ts';
import { toHtmlTable, toMarkdownTable } from '../cards/chart/copy-chart.ts';
import { resultList, toShownResults } from '../cards/shown-results.ts';
import { indexCitations } from '../citations/citation-keys.ts';

type Images = NonNullable<Extract<FlairComponent, { '.tag': 'image_set' }>['images']>;

type CopiedLink = Pick<ShownResult, 'title' | 'url'>;

/** What is copied beside the text of an answer. */
export interface CopiedWork {
  found: readonly CopiedLink[];
  charts: readonly CopiedChart[];
}

/**
 * For plain editors the markdown, for others the text as it is shown; both without marks of sources. The figures of
 * charts and what was found for it follow as tables and a list of links.
 */
export async function copyAnswer(
  answer: AssistantMessage,
  { found, charts }: CopiedWork,
  shown: Element | null,
): Promise<void> {
  const list = found.map(toMarkdownItem).join('\n');
  const texts = [toPlainText(answer), ...charts.map(toMarkdownTable), list];
  await getp('platform-actions').copyToClipboard(
    texts.filter(Boolean).join('\n\n'),
    shown ? toHtml(shown) + charts.map(toHtmlTable).join('') + toHtmlList(found) : undefined,
  );
}

/** All results and pictures that an answer shows, also those that come only when the user asks for more. */
export function findResults(
  { jsonContent }: ConversationMessage,
  cards: readonly FlairEnvelope[],
): CopiedLink[] {
  const inCards = cards.flatMap(({ payload_or_empty: content }): CopiedLink[] => {
    const component = content?.['.tag'] === 'payload' ? content.component : undefined;
    switch (component?.['.tag']) {
      case 'search_results':
        return toShownResults(component.search_results ?? []);
      case 'image_card':
        return toLinks([component], component.title);
      case 'image_set':
        return toLinks(component.images ?? [], component.title);
      case 'video_card':
        return [{ title: component.title ?? '', url: component.video_url ?? '' }];
      default:
        return [];
    }
  });
  return [...toShownResults(readOrchestratorResponse(jsonContent)?.results ?? []), ...inCards];
}

function toLinks(images: Images, name = ''): CopiedLink[] {
  return images.map(({ search_result: source, alt_text: text, image_url }) => ({
    title: source?.title || text || name,
    url: source?.url || image_url || '',
  }));
}

/** Brackets in code are no marks. */
const codeOrMark =
  /(^ *(`{3,}|~{3,})[\s\S]*?(?:^ *\2|(?![\s\S]))|(`+)(?!`)[^`]*\3)|[ \t]*\[([^[\]\s]{1,64})\](?!\()/gm;

/** Stands in no text. */
const mark = '\0';

export function toPlainText({ text, cited }: AssistantMessage): string {
  const keys = indexCitations(cited);
  return (
    splitAnswerText(keepDirection(text))
      .map((part) => (part.type === 'text' ? part.text : ''))
      .join('')
      .replace(codeOrMark, (found, ...[, , , key]: string[]) =>
        key && keys.has(key) ? mark : found,
      )
      // What stands between two of them goes, too.
      .replace(/\0(?:\s*[,;]\0)*/g, '')
      .trim()
  );
}

function toMarkdownItem({ title, url }: CopiedLink): string {
  const name = title.replace(/\s+/g, ' ').replace(/[\\[\]]/g, '\\$&');
  if (!isWebAddress(url)) return `- ${name}`;
  const target = url.replace(/\s/g, '%20').replaceAll('(', '%28').replaceAll(')', '%29');
  return `- [${name}](${target})`;
}

function toHtmlList(found: readonly CopiedLink[]): string {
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

/** Lists and their items may have any number. */
const keptAttributes = new Set(['href', 'start', 'value', 'align']);

/** As it is shown, without marks, buttons and most looks. */
export function toHtml(shown: Element): string {
  const copy = shown.cloneNode(true);
  if (!(copy instanceof Element)) return '';
  for (const tag of copy.querySelectorAll('[data-link-words]')) {
    const link = document.createElement('a');
    link.textContent = tag.getAttribute('data-link-words');
    link.setAttribute('href', tag.getAttribute('data-link-url') ?? '');
    tag.replaceWith(link);
  }
  // It parts the tag from the word before it.
  for (const { previousSibling: space } of copy.querySelectorAll('.tvm-SourceTag')) {
    if (space?.textContent === ' ') space.remove();
  }
  // Other programs would make a field of it.
  for (const box of copy.querySelectorAll<HTMLInputElement>('input[type="checkbox"]')) {
    box.replaceWith(box.checked ? '☑' : '☐');
  }
  // Figures stand at the right, and mail programs know no other way to say so.
  for (const cell of copy.querySelectorAll<HTMLTableCellElement>('th, td')) {
    if (cell.style.textAlign) cell.align = cell.style.textAlign;
  }
  // The figures of charts follow as tables.
  for (const control of copy.querySelectorAll(`button, figure, .${resultList}`)) control.remove();
  for (const element of copy.querySelectorAll('*')) {
    for (const name of element.getAttributeNames()) {
      if (!keptAttributes.has(name)) element.removeAttribute(name);
    }
  }
  return copy.innerHTML;
}
