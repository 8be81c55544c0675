import type { ReactNode } from 'react';
import { t } from '#i18n/i18n.ts';
import {
  type ChunkFinder,
  formatResultUpdated,
  formatUpdatedAgo,
  getLocalPathSegments,
  getUpdateTime,
  HighlightedText,
  isBrowserHistoryResult,
  isMessageResult,
  isSlackMessageResult,
  SearchResultIcon,
  type ShownResult,
  withoutMarks,
} from '#ui/features/results/entry.ts';
import { EmphasisedText } from '../list/emphasised-text.tsx';
import { findTypedWords } from '../list/find-typed-words.ts';
import type { DisplayResult } from './row-kind.ts';

/** What the row of a document, a message or a file shows. */
export function displayOfDocument(result: ShownResult, query: string): DisplayResult {
  const find = findTypedWords(query);
  const title = titleOf(result);
  const Title = isSlackMessageResult(result) ? EmphasisedText : HighlightedText;
  return {
    icon: (
      <SearchResultIcon
        result={result}
        size="small"
        hasBackground={false}
        overrideAlwaysBadge
        isTypeaheadDisplay
        hidePopover
      />
    ),
    title: <Title text={title} find={find} />,
    details: factsOf(result, title, find),
  };
}

/** The title of a message is only the name of who wrote it. */
function titleOf(result: ShownResult): string {
  const passage =
    isMessageResult(result) && (result.highlights?.body?.text?.[0] || result.description);
  // The row marks what was typed by itself.
  return passage ? withoutMarks(passage).replaceAll('**', '') : result.title;
}

/**
 * Where it is or whose it is, and how far it is or when it was changed. What was typed stands out here
 * when the title has nothing of it.
 */
function factsOf(result: ShownResult, title: string, find: ChunkFinder): ReactNode[] {
  const { status, fileTypeInfo } = result;
  const { displayName: person } = result.sender ?? result.lastModifier ?? result.creator ?? {};
  const isPersonal = Boolean(status) || fileTypeInfo?.id === 'email';
  // Files of this machine often share their names.
  const ownFolder = getLocalPathSegments(result).at(-1);
  const folder = isPersonal ? undefined : (ownFolder ?? result.parent?.displayName);
  // Some apps write the sign themselves.
  const channel = isMessageResult(result) && result.channel?.name?.replace(/^#?\s*/, '#');
  const news = status || formatUpdatedAgo(getUpdateTime(result), true);
  const origin = isBrowserHistoryResult(result)
    ? t('browser_history_filter_title')
    : formatResultUpdated(result);

  const isFoundByTitle = find(title).length > 0;
  const isReason = (text: string) => !isFoundByTitle && find(text).length > 0;
  const draw = (text: string | undefined) =>
    text && isReason(text) ? <HighlightedText text={text} find={find} /> : text;
  if (channel) return [draw(person), draw(channel), news || origin];
  const places = [folder, person].filter((name) => name !== undefined && name !== result.title);
  const place = places.find((name) => name && isReason(name)) ?? places.find(Boolean);
  return [draw(place), place && news ? news : origin];
}
