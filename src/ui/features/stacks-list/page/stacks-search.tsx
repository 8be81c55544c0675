/*
 * Turns typed text into a list of found stacks and opens the chosen one. The text passes through
 * three stages: what stands in the field, the same without outer spaces, and what was last sent to
 * the search after a pause. Comparing the last two tells whether the results on screen still
 * belong to an earlier text. Escape, the close button and focus that leaves for another element
 * all call onClose; the parent decides what closing means.
 */
import { keepPreviousData, useQuery } from '@tanstack/react-query';
import { useAtomValue } from 'jotai';
import { useEffect, useRef, useState } from 'react';
import { useNavigate } from 'react-router';
import { useAnalytics } from '#analytics/events/analytics-context.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import { useFoundAnnounced } from '#ui/design/typeahead/use-found-announced.ts';
import {
  ArchivedBadge,
  StackIcon,
  StackTile,
  stackSearchClickEvent,
  stacksAtom,
  useStackRoutes,
} from '#ui/features/stacks/entry.ts';
import { type FoundStack, searchStacks } from '../data/search-stacks.ts';
import * as styles from './stacks-page.css.ts';

/** Milliseconds without a key before the cloud is asked. */
const pauseMs = 150;

/** Finds a stack by its name, among all that the user could open. */
export function StacksSearch({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation();
  const { reportQepEvent } = useAnalytics();
  const navigate = useNavigate();
  const routes = useStackRoutes();
  const own = useAtomValue(stacksAtom);
  // Tells focus that moves within the search, say from the field to the close button, from focus
  // that leaves it.
  const rootRef = useRef<HTMLElement>(null);
  // The results are anchored to the whole frame, icon and close button included, not to the bare
  // input.
  const frameRef = useRef<HTMLDivElement>(null);
  const [text, setText] = useState('');
  const [asked, setAsked] = useState('');
  const query = text.trim();
  // Each change drops the timer before it. Typing "ma" and then "p" within 150 ms sends one
  // search, for "map". A trailing space changes nothing, since the trimmed query stays the same.
  useEffect(() => {
    const timer = setTimeout(() => setAsked(query), pauseMs);
    return () => clearTimeout(timer);
  }, [query]);
  // Each text has its own cache entry. The results of the previous one stay in place while the
  // next loads, so the list doesn't flash empty between keys. An empty text is not searched.
  const { data: results = [], isFetching } = useQuery({
    queryKey: ['stacksSearch', asked],
    queryFn: () => searchStacks(asked),
    enabled: asked !== '',
    placeholderData: keepPreviousData,
  });
  // Both checks are needed. Clearing the field hides the results at once, without the pause; and
  // when typing starts again, asked is still empty while results may hold those kept from before.
  const shown = query && asked ? results : [];
  // The pause counts as loading too. With "map" typed and "ma" last asked nothing may be on its
  // way, yet the results are already out of date and "no results" would be premature.
  const isLoading = query !== '' && (isFetching || asked !== query);
  // No number is passed while loading, so that a count for an earlier text isn't read out.
  useFoundAnnounced(query, isLoading ? undefined : shown.length);

  function open({ shareId }: FoundStack) {
    const where = { featureLine: 'stacks', actionSurfaceComponent: 'stacks' };
    reportQepEvent(stackSearchClickEvent({ ...where, stackId: shareId }));
    void navigate(routes.stack({ shareId }));
  }

  return (
    <search
      ref={rootRef}
      aria-label={t('search_stacks')}
      className={styles.search}
      onKeyDown={(event) => {
        // During composition, as with Japanese input, Escape belongs to the input method and must
        // not close the search.
        if (event.key !== 'Escape' || event.nativeEvent.isComposing) return;
        // Keeps handlers further up from acting on the same key press.
        event.stopPropagation();
        onClose();
      }}
      onBlur={({ relatedTarget }) => {
        // To another window and back it stays open.
        if (relatedTarget && !rootRef.current?.contains(relatedTarget)) onClose();
      }}
    >
      <Typeahead.Wrapper<FoundStack>
        shouldHighlightFirstRow
        isPortaled={false}
        closeOnSelection
        onSelection={open}
      >
        {({ getTriggerProps, getContentProps }) => (
          <>
            <TextInput.Container ref={frameRef}>
              <TextInput.Accessory position="start">
                <UIIcon src={Search} size="small" />
              </TextInput.Accessory>
              <TextInput.Input
                autoFocus
                aria-label={t('search_stacks')}
                {...getTriggerProps({
                  value: text,
                  placeholder: t('search_stacks'),
                  onChange: (event) => setText(event.currentTarget.value),
                })}
              />
              <TextInput.Accessory position="end">
                <IconButton
                  variant="borderless"
                  size="small"
                  aria-label={t('close')}
                  onClick={onClose}
                >
                  <UIIcon src={Close} size="small" />
                </IconButton>
              </TextInput.Accessory>
            </TextInput.Container>
            <Typeahead.Container
              {...getContentProps({ 'aria-label': t('search_stacks') })}
              triggerRef={frameRef}
              loading={isLoading && shown.length === 0}
              isEmptyQuery={shown.length === 0}
              emptyPrompt={query && <Typeahead.Prompt>{t('no_results')}</Typeahead.Prompt>}
            >
              <Typeahead.Results
                results={shown}
                initialResults={8}
                showMoreButtonText={t('show_more')}
                renderRow={(row) => {
                  // A found stack need not be among the user's own, and those may not have loaded
                  // yet. It then gets the general icon and no archived badge.
                  const stack = own?.find(({ sharing_id }) => sharing_id === row.shareId);
                  return (
                    <Typeahead.Row
                      key={row.shareId}
                      value={row}
                      withTitle={row.title}
                      withLeftAccessory={
                        stack ? <StackTile stack={stack} size={24} /> : <StackIcon size={24} />
                      }
                      withRightAccessory={stack && <ArchivedBadge stack={stack} />}
                    />
                  );
                }}
              />
            </Typeahead.Container>
          </>
        )}
      </Typeahead.Wrapper>
    </search>
  );
}
