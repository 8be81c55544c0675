/*
 * Shows either a text field or a compact row with a search button, and in both the same counter
 * with its previous and next buttons. Everything comes from the parent: the query, the matches and
 * the current place are props, and each action is a callback. The field is the default; the
 * compact row stands in only while marked words exist and the user has not opened the search.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { ChevronDown, Search } from '#ui/design/icons/component-glyphs.ts';
import { ChevronUp } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import * as styles from './preview.css.ts';

export interface TranscriptSearchBarProps {
  /** The field shows although only the words of the search are marked. */
  isSearchVisible: boolean;
  searchQuery: string;
  onSearchQueryChange: (query: string) => void;
  onOpenSearch: () => void;
  /**
   * At 0 the counter and both step buttons are gone.
   */
  matchCount: number;
  /** The place of the match that the user is at, from 0. */
  currentMatchIndex: number;
  onPrevMatch: () => void;
  onNextMatch: () => void;
  /** The words of the search that led to the film are marked. */
  hasGhostTerms: boolean;
}

/** Finds words in the transcript, or leads through those that the film was found by. */
export function TranscriptSearchBar({
  isSearchVisible,
  searchQuery,
  onSearchQueryChange,
  onOpenSearch,
  matchCount,
  currentMatchIndex,
  onPrevMatch,
  onNextMatch,
  hasGhostTerms,
}: TranscriptSearchBarProps) {
  const { t } = useTranslation();
  // The index counts from 0 and the reader from 1: index 0 of 4 matches is shown as 1 of 4.
  // Without matches this is false, which React does not draw.
  const steps = matchCount > 0 && (
    <span className={styles.steps}>
      {t('match_number_of_total', { numerator: currentMatchIndex + 1, denominator: matchCount })}
      <IconButton
        variant="transparent"
        size="small"
        aria-label={t('search_transcript_previous')}
        onClick={onPrevMatch}
      >
        <UIIcon src={ChevronUp} size="small" />
      </IconButton>
      <IconButton
        variant="transparent"
        size="small"
        aria-label={t('search_transcript_next')}
        onClick={onNextMatch}
      >
        <UIIcon src={ChevronDown} size="small" />
      </IconButton>
    </span>
  );
  // Without marked words there is nothing to lead through, so the field shows even if it was never
  // opened.
  if (isSearchVisible || !hasGhostTerms) {
    // Enter goes to the next match, except while an input method is composing, when that key
    // confirms the characters being typed.
    return (
      <TextInput.Container className={styles.searchField}>
        <TextInput.Input
          aria-label={t('search_transcript')}
          placeholder={t('search_transcript_placeholder')}
          value={searchQuery}
          onChange={(event) => onSearchQueryChange(event.currentTarget.value)}
          onKeyDown={({ key, nativeEvent }) =>
            key === 'Enter' && !nativeEvent.isComposing && onNextMatch()
          }
        />
        {steps && <TextInput.Accessory position="end">{steps}</TextInput.Accessory>}
      </TextInput.Container>
    );
  }
  // If the marked words match nothing in this film, only the button that opens the field remains.
  return (
    <div className={styles.searchBar}>
      {steps && (
        <>
          {t('video_match_results_label')}
          {steps}
        </>
      )}
      <IconButton variant="borderless" aria-label={t('search_transcript')} onClick={onOpenSearch}>
        <UIIcon src={Search} size="small" />
      </IconButton>
    </div>
  );
}
