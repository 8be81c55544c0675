import type { ReactNode } from 'react';
import type { TypeaheadResult } from '#typeahead/model.ts';
import {
  type ChunkFinder,
  type DisplayResult,
  formatUpdatedAgo,
  getDisplayResult,
  getUpdateTime,
  HighlightedText,
  type ShownResult,
} from '#ui/features/results/entry.ts';
import { EmphasisedText } from './emphasised-text.tsx';
import { findTypedWords } from './find-typed-words.ts';
import type { RowContent } from './row-content.tsx';

export type DocumentRow = Extract<
  TypeaheadResult,
  { type: 'search-result' | 'recommendation' | 'native-recommendation' | 'desktop-file' }
>;

/** What the row of a document, a message or a file shows. */
export function contentOfDocument(row: DocumentRow, query: string): RowContent {
  const shown = getDisplayResult(query, row);
  const { icon, title, isSlackFormatted } = shown;
  const find = findTypedWords(query);
  const Title = isSlackFormatted ? EmphasisedText : HighlightedText;
  return {
    icon,
    title: typeof title === 'string' ? <Title text={title} find={find} /> : title,
    details: factsOf(row.result, shown, find),
  };
}

/**
 * Where it is or whose it is, and how far it is or when it was changed. What was typed stands out here
 * when the title has nothing of it.
 */
function factsOf(
  result: ShownResult,
  { title, subtitle, tertiaryMetadata }: DisplayResult,
  find: ChunkFinder,
): ReactNode[] {
  const { status, fileTypeInfo } = result;
  const { displayName: person } = result.sender ?? result.lastModifier ?? result.creator ?? {};
  const isPersonal = Boolean(status) || fileTypeInfo?.id === 'email';
  const folder = isPersonal ? undefined : result.parent?.displayName;
  // Some apps write the sign themselves.
  const channel = tertiaryMetadata?.replace(/^#?\s*/, '#');
  const news = status || formatUpdatedAgo(getUpdateTime(result), true);

  const isFoundByTitle = typeof title === 'string' && find(title).length > 0;
  const isReason = (text: string) => !isFoundByTitle && find(text).length > 0;
  const draw = (text: string | undefined) =>
    text && isReason(text) ? <HighlightedText text={text} find={find} /> : text;
  if (channel) return [draw(person), draw(channel), news || subtitle];
  const places = [folder, person].filter((name) => name !== undefined && name !== result.title);
  const place = places.find((name) => name && isReason(name)) ?? places.find(Boolean);
  return [draw(place), place && news ? news : subtitle];
}
