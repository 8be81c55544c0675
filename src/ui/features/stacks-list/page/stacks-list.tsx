/*
 * Draws the stacks as a grid of cards or as a windowed list of rows, depending on a setting. Below
 * either stands an end marker, which `useNearView` gets together with the means to fetch the next
 * page. A spinner follows while that page loads.
 */
import { useCallback, useRef } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getStackShareId, isSuggestedStack } from '#stack-model/stack.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { WindowedList } from '#ui/design/windowed-list/windowed-list.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { StackGridCard } from '../cards/stack-grid-card.tsx';
import { rowHeight } from '../cards/stack-list-row.css.ts';
import { StackListRow } from '../cards/stack-list-row.tsx';
import { useOpenStack } from '../cards/use-open-stack.ts';
import type { StacksPageList } from '../data/use-stacks-page-list.ts';
import * as styles from './stacks-page.css.ts';
import { StackPageView } from './stacks-view-switch.tsx';
import { useNearView } from './use-near-view.ts';

export interface StacksListProps {
  stacks: readonly Stack[];
  list: Pick<StacksPageList, 'canFetchNextPage' | 'isFetchingNextPage' | 'fetchNextPage'>;
  useV2Apis: boolean;
}

/** The stacks as cards or rows, whichever the user prefers. More are loaded on the way down. */
export function StacksList({ stacks, list, useV2Apis }: StacksListProps) {
  const { t } = useTranslation();
  // Until the setting is there, or when it is anything but the grid, the rows are shown.
  const { settings } = useSettings('stackPageViewPreference');
  const open = useOpenStack();
  const { canFetchNextPage, isFetchingNextPage, fetchNextPage } = list;
  const endRef = useRef<HTMLDivElement>(null);
  // The marker is outside both layouts, so switching between them leaves the watched element in
  // place.
  useNearView(endRef, canFetchNextPage, fetchNextPage, stacks.length);
  // Gives `false` for a stack that isn't suggested; spreading `false` into props adds nothing, so
  // no `note` is passed.
  const noteOf = useCallback(
    (stack: Stack) =>
      isSuggestedStack(stack) && { note: t('conversation_suggested_for_you_subheader') },
    [t],
  );
  // Stays the same function until the API choice or the translation changes, so `WindowedList`
  // doesn't get a new `renderRow` with each render.
  const renderRow = useCallback(
    (stack: Stack) => <StackListRow stack={stack} useV2Apis={useV2Apis} {...noteOf(stack)} />,
    [useV2Apis, noteOf],
  );
  return (
    <>
      {settings?.stackPageViewPreference === StackPageView.grid ? (
        <ul aria-label={t('stacks')} className={styles.grid}>
          {stacks.map((stack) => (
            <li key={keyOf(stack)} className={styles.gridItem}>
              <StackGridCard stack={stack} useV2Apis={useV2Apis} {...noteOf(stack)} />
            </li>
          ))}
        </ul>
      ) : (
        <WindowedList
          aria-label={t('stacks')}
          className={styles.list}
          items={stacks}
          getKey={keyOf}
          renderRow={renderRow}
          estimatedHeight={rowHeight}
          onActivate={open}
          scrollsWithPage
        />
      )}
      <div ref={endRef} className={styles.end} />
      {isFetchingNextPage && (
        <div className={styles.loading}>
          <Spinner aria-valuetext={t('loading')} />
        </div>
      )}
    </>
  );
}

/**
 * Both layouts take their keys from here. The share id goes first, and the namespace id steps in
 * when there is none.
 */
function keyOf(stack: Stack): string {
  return getStackShareId(stack) ?? stack.namespace_id ?? '';
}
