/*
 * Joins the state of an omnibox to its listbox, and puts notices below the rows. Results, text and
 * selection go down to ResultListbox; clicks come back as an index, which is looked up in the
 * newest results and launched. The same counts and failure texts that describe the list are also
 * announced, once an answer is there and typing has paused.
 */
import { useCallback, useLayoutEffect, useRef } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { isQueryRow } from '#typeahead/ranking/row-identity.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { ConnectorSuggestionBanners } from '#ui/features/suggestions/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import type { Omnibox } from '../use-omnibox.ts';
import * as styles from './list.css.ts';
import { ResultListbox } from './result-listbox.tsx';

/** Milliseconds after which somebody has probably stopped typing. */
const typingPauseMs = 700;

/** The rows of an omnibox. */
export function OmniboxList({ omnibox }: { omnibox: Omnibox }) {
  const { t } = useTranslation();
  const { typeahead, surface, selection, listRef, listId, inputRef } = omnibox;
  const { isTypeaheadQ2ImprovementsEnabled } = typeahead.config.current;
  const offersApps = useFeatureEnabled(
    'context_engine_2026_04_22_connector_suggestion_banner_omnibox',
    false,
  );
  // Rows that isQueryRow accepts are not finds: five rows with two of them count as 3, and a list
  // of nothing else is announced as having no results.
  const found = omnibox.results.filter(({ scoredResult }) => !isQueryRow(scoredResult)).length;
  const isSettled = typeahead.isAnswered && typeahead.text.trim() !== '';
  const failureNotice =
    typeahead.cloudFailure &&
    t(
      typeahead.cloudFailure === 'unreachable'
        ? 'search_local_results_only'
        : 'search_local_results_only_failed',
    );
  // Without a failure the second entry is falsy and is filtered out before joining, so no stray
  // full stop is read.
  const summary = [found > 0 ? t('num_items', { count: found }) : t('no_results'), failureNotice];
  useAnnounced(isSettled ? summary.filter(Boolean).join('. ') : undefined, {
    settledMs: typingPauseMs,
  });
  // Holds the omnibox of the last committed render, so that choose can keep one identity and still
  // see current rows.
  const latest = useRef(omnibox);
  useLayoutEffect(() => {
    latest.current = omnibox;
  });
  const choose = useCallback((index: number) => {
    const { results, launchResultItem } = latest.current;
    const result = results[index];
    // An index past the end or a row without launchResult does nothing.
    if (result?.launchResult) launchResultItem(result, 'click');
  }, []);
  return (
    <div className={styles.column}>
      <ResultListbox
        listRef={listRef}
        id={listId}
        results={omnibox.results}
        text={typeahead.text}
        filters={typeahead.filters}
        selectedIndex={selection.selectedIndex}
        hasSectionTitles={
          (surface.isModal || !surface.isChatForward) && !isTypeaheadQ2ImprovementsEnabled
        }
        hasTabStops={surface.isLauncher}
        onChoose={choose}
        onHover={omnibox.setHoveredIndex}
        onRowSeen={omnibox.onTypeaheadResultView}
        removalOf={omnibox.removalOf}
        onLeave={() => inputRef.current?.focus()}
      />
      {/* Below, so that no row moves when they come. */}
      {failureNotice && <p className={styles.notice}>{failureNotice}</p>}
      {offersApps && typeahead.text.trim() !== '' && (
        <ConnectorSuggestionBanners promptText={typeahead.text} featureLine="omnibox" compact />
      )}
    </div>
  );
}
