import { type ReactNode, useMemo } from 'react';
import type { ChatSource } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { findQueryWords, HighlightedText, ResultMetadataLine } from '#ui/features/results/entry.ts';
import { factsOfSource, nameOfSource, toShownResult } from './shown-source.ts';
import * as styles from './source-row.css.ts';

export interface SourceTextsProps {
  source: ChatSource;
  /** Its words stand out in the name. */
  query?: string;
  /** In place of what is known of the source. */
  notice?: ReactNode;
  /** It can't be chosen. */
  isQuiet?: boolean;
}

/** The name of a source, and below it where it comes from. */
export function SourceTexts({ source, query = '', notice, isQuiet = false }: SourceTextsProps) {
  const translation = useTranslation();
  const find = useMemo(() => findQueryWords(query), [query]);
  const result = toShownResult(source);
  const name = nameOfSource(source);
  return (
    <div className={styles.texts}>
      <div className={styles.title} title={name} data-is-quiet={isQuiet}>
        <HighlightedText text={name} find={find} />
      </div>
      <div className={styles.facts}>
        {notice ??
          (result?.connectorInfo ? (
            <ResultMetadataLine result={result} />
          ) : (
            factsOfSource(source, translation).join(' · ')
          ))}
      </div>
    </div>
  );
}
