import type { SourceDocument } from '#chat-model/source-document.ts';

/** The places of documents in the list, by what an answer writes between brackets to cite them. */
export type CitationKeys = ReadonlyMap<string, number>;

/** The id of a passage comes before the number of a document. */
export function indexCitations(cited: readonly SourceDocument[]): CitationKeys {
  const keys = new Map<string, number>();
  const add = (key: string | undefined, place: number) => {
    if (key && !keys.has(key)) keys.set(key, place);
  };
  for (const [place, { citationInfos = [] }] of cited.entries()) {
    for (const { citationId } of citationInfos) add(citationId, place);
  }
  for (const [place, { index }] of cited.entries()) add(index, place);
  return keys;
}
