import { type ReactNode, useMemo } from 'react';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import {
  getResultBodyText,
  HighlightedText,
  isMessageResult,
  makeWordChunkFinder,
  ResultMetadataLine,
  type ShownResult,
  withoutMarks,
} from '#ui/features/results/entry.ts';
import { factsOfSource, nameOfSource, toShownResult } from './shown-source.ts';
import * as styles from './source-row.css.ts';

export interface SourceTextsProps {
  source: ChatSource;
  /** The words of this search stand out in the name. */
  query?: string;
  /** Stands in place of what is known of the source. */
  notice?: ReactNode;
  /** Shows that the source can't be chosen. */
  isQuiet?: boolean;
}

/** The name of a source, and below it where it comes from. */
export function SourceTexts({ source, query = '', notice, isQuiet = false }: SourceTextsProps) {
  const translation = useTranslation();
  const find = useMemo(() => makeWordChunkFinder(query), [query]);
  const result = toShownResult(source);
  const name = nameOfSource(source);
  // Several messages of one person look alike by their names.
  const said = result && isMessageResult(result) && textOfMessage(result);
  return (
    <div className={styles.texts}>
      <div className={styles.title} title={said || name} data-is-quiet={isQuiet}>
        <HighlightedText text={said || name} find={find} />
      </div>
      <div className={styles.facts}>
        {notice ??
          (result?.connectorInfo ? (
            <span className={styles.line}>
              {said && <span className={styles.author}>{name}</span>}
              <ResultMetadataLine result={result} />
            </span>
          ) : (
            factsOfSource(source, translation).join(' · ')
          ))}
      </div>
    </div>
  );
}

function textOfMessage(result: ShownResult): string {
  const [passage] = getResultBodyText(result);
  return passage ? withoutMarks(passage) : (result.description ?? '');
}
