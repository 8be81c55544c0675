/*
 * Offers the corrected query and the original one as two buttons on one line. Both draw their text
 * from the same token list, which holds the corrected and the original form of a word side by
 * side. A helper pairs words with tokens by position and emphasises those that differ. No state is
 * kept here: a press goes straight to the caller's callbacks.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import type { QueryAnnotations } from '#services/hvk-api/contract.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import * as styles from './header.css.ts';

export interface SpellingSuggestionProps {
  tokens: QueryAnnotations['tokens'];
  correctedQuery: string;
  originalQuery: string;
  onClickOriginalQuery: () => void;
  onClickCorrectedQuery: () => void;
}

/** The search has corrected the query. The user can take that over, or have their own words searched. */
export function SpellingSuggestion({
  tokens,
  correctedQuery,
  originalQuery,
  onClickOriginalQuery,
  onClickCorrectedQuery,
}: SpellingSuggestionProps) {
  const { t } = useTranslation();
  return (
    <div className={styles.suggestion}>
      <span>
        {t('spelling_suggestion_showing_results_for')}
        <StylelessButton
          className={styles.suggestedQuery}
          aria-label={t('spelling_suggestion_showing_results_for_label')}
          onClick={onClickCorrectedQuery}
        >
          <Words query={correctedQuery} tokens={tokens} shown="token" />
        </StylelessButton>
      </span>
      <span className={styles.dot}>·</span>
      <span>
        {t('spelling_suggestion_search_instead_for')}
        <StylelessButton
          className={styles.suggestedQuery}
          aria-label={t('spelling_suggestion_search_instead_for_label')}
          onClick={onClickOriginalQuery}
        >
          <Words query={originalQuery} tokens={tokens} shown="originalToken" />
        </StylelessButton>
      </span>
    </div>
  );
}

interface WordsProps {
  query: string;
  tokens: QueryAnnotations['tokens'];
  shown: 'token' | 'originalToken';
}

/** What was corrected stands out. */
function Words({ query, tokens, shown }: WordsProps) {
  return query.split(' ').map((word, index) => {
    // Tokens have to stand in the order of the query's words, since only the position links them.
    // A word without a token is shown as the query has it.
    const token = tokens[index];
    const isChanged = token && token.token !== token.originalToken;
    // With the token "hello" for the original "helo", the first button shows an emphasised "hello"
    // and the second an emphasised "helo".
    const text = token ? token[isChanged ? shown : 'token'] : word;
    return (
      // biome-ignore lint/suspicious/noArrayIndexKey: words have no other identity
      <span key={index}>
        {index > 0 && ' '}
        {isChanged ? <em>{text}</em> : text}
      </span>
    );
  });
}
