/*
 * Turns a search result into the props of `ResultRow`, which does the layout, focus and pointer
 * handling. The layout for the result picks the parts of its title and body, while the callbacks
 * given by the list decide which actions exist. The same callbacks feed both the action buttons
 * and the keys, each bound to this result. `displayOnly` cuts off launching, actions and keys
 * together, and the texts remain.
 */
import type { ReactNode } from 'react';
import type { CurationRecord } from '#api/records/search-hit.ts';
import type { SearchFilter } from '#api/search-filter.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import type { TileSize } from '#ui/design/icon-tile/tile-size.ts';
import { Copy, Eye, Sparkles, Stack } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TrackedDocumentChangeBadge } from '#ui/features/document-changes/entry.ts';
import { layoutOf } from '../facts/result-layouts.ts';
import { ResultMetadataLine } from '../facts/result-metadata-line.tsx';
import { SearchResultIcon } from '../icons/search-result-icon.tsx';
import { HighlightedTitle } from '../matches/highlighted-title.tsx';
import { isSummarizableResult, type PersonHandler, type ShownResult } from '../shown-result.ts';
import { getResultTypeLabel } from '../texts/result-type-label.ts';
import { BrowserHistoryMark } from './browser-history-mark.tsx';
import type { ResultAction } from './result-actions.tsx';
import { ResultBody } from './result-body.tsx';
import { ResultRow, type ResultRowProps } from './result-row.tsx';
import * as styles from './row.css.ts';
import { VerificationMark } from './verification-mark.tsx';

/** What every row can offer. A row may have others beside them. */
export type RowActionName = 'summarize' | 'addToStack' | 'preview' | 'copy';

/**
 * Of these, `footer` and `isPeeking` go to `ResultRow` untouched; `onLaunch` and `keyHandlers` are
 * held back first, because `displayOnly` has to be able to withhold them.
 */
export interface SearchResultRowProps
  extends Pick<ResultRowProps, 'onLaunch' | 'footer' | 'isPeeking' | 'keyHandlers'> {
  result: ShownResult;
  query: string;
  /** When absent, the row has all actions for which there is a callback. */
  displayActions?: readonly (RowActionName | ResultAction)[] | undefined;
  /**
   * Without this callback, the row has neither the built-in copy button nor a default key handler
   * for it. The other action callbacks work the same way.
   */
  onCopyResult?: ((result: ShownResult) => void) | undefined;
  /** Offered only for results that the assistant can sum up. */
  onSummarize?: ((result: ShownResult) => void) | undefined;
  onAddToStack?: ((result: ShownResult) => void) | undefined;
  onPreview?: ((result: ShownResult) => void) | undefined;
  /** Called when the row first comes into view. */
  onShownResult?: ((result: ShownResult) => void) | undefined;
  onResultMouseEnter?: (() => void) | undefined;
  /** Makes buttons of people's names. */
  onClickPerson?: PersonHandler | undefined;
  activeFilters?: readonly SearchFilter[] | undefined;
  /** How the user is called: direct messages name only the others. */
  currentUserNames?: readonly string[] | undefined;
  /**
   * Applies to the title and the reference id; `iconSize` is separate.
   */
  size?: 'small' | 'medium' | undefined;
  iconSize?: TileSize | undefined;
  /** The row can't be opened and has no actions. */
  displayOnly?: boolean | undefined;
  verification?: CurationRecord | undefined;
  /** The page was found among those that were visited on this machine. */
  isFromBrowserHistory?: boolean | undefined;
  /** Takes the place of the facts below the title. */
  customMetadata?: ReactNode;
  /** Similar results stand below. */
  hasSimilarResults?: boolean | undefined;
  /** The row fades in, after `delayMs`. */
  animate?: boolean | undefined;
  /**
   * Counts only together with `animate`. With `animate` and 0 the row still fades in, just without
   * waiting; without `animate` the row gets `undefined` and is there at once.
   */
  delayMs?: number | undefined;
  /** Where the row stands, for analytics. */
  actionSurfaceComponent?: string | undefined;
}

/** A result of the search. */
export function SearchResultRow({
  result,
  query,
  onLaunch,
  displayActions,
  onCopyResult,
  onSummarize,
  onAddToStack,
  onPreview,
  onShownResult,
  onResultMouseEnter,
  onClickPerson,
  activeFilters,
  currentUserNames,
  size = 'medium',
  iconSize = 'medium',
  displayOnly = false,
  verification,
  isFromBrowserHistory = false,
  customMetadata,
  hasSimilarResults,
  animate = false,
  delayMs = 0,
  actionSurfaceComponent = 'result_row',
  keyHandlers,
  ...others
}: SearchResultRowProps) {
  const { t } = useTranslation();
  const layout = layoutOf(result);
  // Decides what is possible for this result, for buttons and keys alike. `summarize` is taken out
  // here when the result can't be summed up, so neither way can reach `onSummarize`.
  const callbacks: Record<RowActionName, ((result: ShownResult) => void) | undefined> = {
    summarize: isSummarizableResult(result) ? onSummarize : undefined,
    addToStack: onAddToStack,
    preview: onPreview,
    copy: onCopyResult,
  };
  // Typed as a full record, so a new `RowActionName` doesn't compile until it has a title and an
  // icon here.
  const looks: Record<RowActionName, Pick<ResultAction, 'title' | 'icon'>> = {
    summarize: { title: t('stack_item_summarize'), icon: <UIIcon src={Sparkles} /> },
    addToStack: { title: t('add_to_stack'), icon: <UIIcon src={Stack} /> },
    preview: { title: t('assistant_ai_tool_preview_button'), icon: <UIIcon src={Eye} /> },
    copy: { title: t('copy_link'), icon: <UIIcon src={Copy} /> },
  };

  // Made for `flatMap`: an empty array drops a named action that has no callback. A ready-made
  // `ResultAction` passes through unchanged and isn't called with the result. For an e-mail that
  // can't be summed up, `['summarize', 'copy']` leaves only `copy`, provided there is an
  // `onCopyResult`.
  function toAction(wanted: RowActionName | ResultAction): ResultAction | [] {
    if (typeof wanted !== 'string') return wanted;
    const run = callbacks[wanted];
    return run ? { key: wanted, ...looks[wanted], onClick: () => run(result) } : [];
  }

  // Handlers for the keys, under the names of the actions. They come from `callbacks` and not from
  // `displayActions`, so a key can run an action whose button the list has left out. Missing
  // callbacks stay as `undefined`, and the caller's `keyHandlers` are spread later and win over an
  // entry of the same name.
  const bound = Object.entries(callbacks).map(([name, run]) => [name, run && (() => run(result))]);

  // `others` comes first so that the props set here take precedence. With `displayOnly`, the
  // missing `onLaunch` also makes the title a plain span without `data-result-id`, so it is no tab
  // stop and `moveBetweenResults` passes it by. `onShown` is a new function on each render, which
  // `useFirstView` allows for; it stays `undefined` without a callback, so that nothing is
  // observed.
  return (
    <ResultRow
      {...others}
      id={result.uuid}
      source={getResultTypeLabel(result)}
      icon={
        <SearchResultIcon
          result={result}
          size={iconSize}
          actionSurfaceComponent={actionSurfaceComponent}
        />
      }
      title={
        <>
          {layout.title.some((field) => field === 'referenceId') && result.referenceId && (
            <Text variant="label" size={size} className={styles.referenceId}>
              {result.referenceId}
            </Text>
          )}
          <HighlightedTitle title={result.title} query={query} textSize={size} />
        </>
      }
      titleAccessory={
        <>
          {verification && (
            <VerificationMark verification={verification} resultUuid={result.uuid} />
          )}
          {isFromBrowserHistory && <BrowserHistoryMark />}
          {!displayOnly && result.recordType?.['.tag'] === 'document' && (
            <TrackedDocumentChangeBadge
              documentKey={result.uuid}
              actionSurfaceComponent={actionSurfaceComponent}
            />
          )}
        </>
      }
      metadata={
        customMetadata ?? (
          <ResultMetadataLine
            result={result}
            onClickPerson={onClickPerson}
            activeFilters={activeFilters}
            currentUserNames={currentUserNames}
            hasSimilarResults={hasSimilarResults}
          />
        )
      }
      body={<ResultBody result={result} bodyFields={layout.body} />}
      actions={displayOnly ? [] : (displayActions ?? rowActionNames).flatMap(toAction)}
      onLaunch={displayOnly ? undefined : onLaunch}
      keyHandlers={displayOnly ? undefined : { ...Object.fromEntries(bound), ...keyHandlers }}
      onShown={onShownResult && (() => onShownResult(result))}
      onMouseEnter={onResultMouseEnter}
      appearanceDelay={animate ? delayMs : undefined}
    />
  );
}

/**
 * The order here is the order of the actions when `displayActions` is absent. `as const` keeps the
 * names as literals, which `toAction` needs for its lookups.
 */
const rowActionNames = ['summarize', 'addToStack', 'preview', 'copy'] as const;
