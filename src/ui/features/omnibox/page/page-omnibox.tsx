/*
 * Puts together the omnibox of a page. The typeahead's state and the surface go into `useOmnibox`,
 * and the object it returns is shared by field, send controls, list, hints and tooltip. Effects
 * around it follow the route, the sign-in flag and the search dialog, and decide when the field
 * takes the keyboard. One condition, open and with results, governs the dropdown, the scroll lock
 * and the bar's squared corners.
 */
import { useAtom, useAtomValue, useSetAtom } from 'jotai';
import { memo, type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { actionSurface } from '#analytics/events/action-surface.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { ScrollLock } from '#ui/design/overlay/scroll-lock.tsx';
import { isFromSignInAtom } from '#ui/page/sign-in/sign-in.ts';
import { EndReason } from '../analytics/end-reasons.ts';
import { OmniboxErrorBoundary } from '../errors/omnibox-error-boundary.tsx';
import { OmniboxField } from '../field/omnibox-field.tsx';
import { useSearchBarWidthCheck } from '../field/use-search-bar-width-check.ts';
import { OmniboxHints } from '../footer/omnibox-hints.tsx';
import { useResultFocusNavigation } from '../keyboard/use-result-focus-navigation.ts';
import { OmniboxList } from '../list/omnibox-list.tsx';
import { RowPreviewTooltip } from '../list/row-preview-tooltip.tsx';
import { isScopedMode, scopedModes } from '../modes/modes.ts';
import { OmniboxGhostPlaceholder } from '../placeholder/omnibox-ghost-placeholder.tsx';
import {
  type PlaceholderOptions,
  useOmniboxPlaceholders,
} from '../placeholder/use-omnibox-placeholders.ts';
import { useDemoSuggestions } from '../search/use-demo-suggestions.ts';
import { useFirstSearchInlineCta } from '../search/use-first-search-inline-cta.ts';
import { useSyncTypeaheadQueryWithRoute } from '../search/use-sync-typeahead-query-with-route.ts';
import { useTypeahead } from '../search/use-typeahead.ts';
import { useFocusTypeaheadParam, useResetTypeaheadParam } from '../search/use-url-requests.ts';
import { hasPageOmniboxAtom, searchModalOpenAtom } from '../state/omnibox-state.ts';
import { useOmniboxSurface } from '../surface.ts';
import { type Omnibox, type OmniboxAttachments, useOmnibox } from '../use-omnibox.ts';
import { Omnibar } from './omnibar.tsx';
import * as styles from './page-omnibox.css.ts';
import { SendControls } from './send-controls.tsx';
import { useSteadyHeight } from './use-steady-height.ts';

export interface PageOmniboxProps {
  /** Stands in the empty field in place of what that offers by itself. */
  placeholder?: string;
  /** What the empty field offers to users without connected apps. */
  personalizedPrompts?: PlaceholderOptions['personalizedPrompts'];
  /** "quiet" is lower and only tinted, for pages that are about what was found. */
  look?: 'raised' | 'quiet';
  attachments?: OmniboxAttachments | undefined;
  /** Below the text, such as what the user may attach. They get the omnibox that they belong to. */
  controls?: (omnibox: Omnibox) => ReactNode;
  /** The button for dictation, beside the one that sends. */
  microphone?: (omnibox: Omnibox) => ReactNode;
  /** The user speaks: nothing can be sent before they have ended. */
  isDictating?: boolean;
  /** A tour has the page to itself. */
  isTourActive?: boolean;
  /** Told when the list below the bar opens and closes. */
  onOpenChange?: (isOpen: boolean) => void;
  /** The bar appears step by step. */
  animateIn?: boolean;
  /**
   * Told once, when the last step of the entrance is over.
   */
  afterAnimationComplete?: () => void;
}

/** The omnibox of a page: a field, and what was found below it. */
export const PageOmnibox = memo(function PageOmnibox(props: PageOmniboxProps) {
  // A boundary catches only what is thrown below it, so all the hooks are in the inner component.
  // `memo` compares props by identity: a page that passes new functions or a new `attachments`
  // object each time renders everything again.
  return (
    <OmniboxErrorBoundary>
      <OmniboxOfPage {...props} />
    </OmniboxErrorBoundary>
  );
});

function OmniboxOfPage({
  placeholder,
  personalizedPrompts,
  look = 'raised',
  attachments,
  controls,
  microphone,
  isDictating,
  isTourActive = false,
  onOpenChange,
  animateIn = false,
  afterAnimationComplete,
}: PageOmniboxProps) {
  const { t } = useTranslation();
  // `key` differs for every navigation, even one to the same path.
  const { pathname, state: locationState, key: visit } = useLocation();
  const surface = useOmniboxSurface();
  const firstSearch = useFirstSearchInlineCta(surface);
  const typeahead = useTypeahead({
    surface,
    featureLine: 'search',
    actionSurfaceComponent: 'omnibox',
    veskActionSurface: actionSurface(pathname),
    tashenActionSurface: surface.isLauncher ? 'launcher' : 'persistent',
    initialQuery: firstSearch?.query,
  });
  const demoRows = useDemoSuggestions(surface);
  const omnibox = useOmnibox({ typeahead, surface, demoRows, attachments });
  const { isOpen, setIsOpen, reset } = typeahead;
  // Runs on mount too, and again whenever `onOpenChange` is a new function, so the page may hear
  // the same value twice.
  useEffect(() => onOpenChange?.(isOpen), [isOpen, onOpenChange]);
  useSyncTypeaheadQueryWithRoute(typeahead, surface);
  useResetTypeaheadParam(reset);
  useFocusTypeaheadParam(() => {
    reset();
    omnibox.inputRef.current?.focus();
    omnibox.openTypeahead();
  });

  const { inputRef } = omnibox;
  useResultFocusNavigation(inputRef);
  const [isFromSignIn, setIsFromSignIn] = useAtom(isFromSignInAtom);
  // The state of a location is null unless a navigation sets it, and `in` throws on null, so
  // `isRecord` has to come first.
  const isFromQuery =
    surface.isOnResults && isRecord(locationState) && 'querySubmissionTimestamp' in locationState;
  // The key serves as a trigger: going to the start page again changes it and repeats the effect
  // below. Elsewhere it is undefined and triggers nothing.
  const startVisit = surface.isStartPage ? visit : undefined;
  useEffect(() => {
    if (!isFromSignIn && !isFromQuery && !startVisit) return;
    // The flag is used up here, whether or not the focus moves.
    setIsFromSignIn(false);
    // What had the keyboard is gone with the last page, or has led here, unlike a menu of filters, in
    // which more may be chosen. The list waits until they write.
    const holder = document.activeElement;
    const hasLedHere = holder?.closest('nav:not(.tvm-Menu-content)');
    // When a focused element is removed with its page, the browser reports `body` as the active
    // element.
    if (holder === document.body || hasLedHere) inputRef.current?.focus();
  }, [isFromSignIn, isFromQuery, startVisit, setIsFromSignIn, inputRef]);

  const setHasPageOmnibox = useSetAtom(hasPageOmniboxAtom);
  useEffect(() => {
    setHasPageOmnibox(true);
    // Taken back on unmount, so that the flag doesn't outlive the omnibox.
    return () => setHasPageOmnibox(false);
  }, [setHasPageOmnibox]);
  const isModalOpen = useAtomValue(searchModalOpenAtom);
  useEffect(() => {
    // The list isn't opened again when the dialog closes.
    if (isModalOpen) setIsOpen(false);
  }, [isModalOpen, setIsOpen]);

  const { mode } = typeahead;
  const isMultiLine = surface.isChatForward && look === 'raised';
  // A chosen mode outranks the page's own placeholder; with neither, an empty string is passed on.
  const { placeholders, restingText } = useOmniboxPlaceholders({
    modePlaceholder: isScopedMode(mode) ? t(scopedModes[mode].placeholder) : (placeholder ?? ''),
    isHome: surface.isStartPage,
    hasAttachments: omnibox.hasAttachments,
    isSmartChipsTourActive: isTourActive,
    personalizedPrompts,
  });
  const boxRef = useRef<HTMLDivElement>(null);
  useSearchBarWidthCheck(boxRef, surface);
  const { closeTypeahead } = omnibox;
  useEffect(() => {
    if (!isOpen) return;
    // A press covers the pointer, and `focusin` covers leaving with the Tab key; unlike `focus`,
    // it bubbles up to the document. What counts is the place in the DOM, so anything rendered
    // elsewhere through a portal is outside and closes the list.
    const closeOutside = ({ target }: Event) => {
      const isInside = target instanceof Node && boxRef.current?.contains(target);
      if (!isInside) closeTypeahead(EndReason.TYPEAHEAD_CLOSED);
    };
    document.addEventListener('pointerdown', closeOutside);
    document.addEventListener('focusin', closeOutside);
    return () => {
      document.removeEventListener('pointerdown', closeOutside);
      document.removeEventListener('focusin', closeOutside);
    };
  }, [isOpen, closeTypeahead]);

  // Being open isn't enough: with no rows there would be an empty box below the bar and a locked
  // page.
  const hasList = isOpen && omnibox.results.length > 0;
  // Runs before the paint, so the field isn't seen at its old place first. "nearest" moves nothing
  // if the box is in view already, and otherwise leaves the 8 pixels of its `scrollMargin` free.
  useLayoutEffect(() => {
    // While there is a list, the user can't scroll to what they write.
    if (hasList) boxRef.current?.scrollIntoView({ block: 'nearest' });
  }, [hasList]);
  const dropdownRef = useRef<HTMLDivElement>(null);
  useSteadyHeight(dropdownRef, typeahead.isAnswered);
  // `controls` and `microphone` are called as plain functions, not rendered as components, so
  // hooks used directly in them would count as this component's. The hint stands only while the
  // text equals the suggested first query; one more letter removes it.
  return (
    <ScrollLock isActive={hasList}>
      <div ref={boxRef} className={styles.box}>
        <Omnibar
          look={look}
          isMultiLine={isMultiLine}
          isTypeaheadOpen={isOpen}
          hasList={hasList}
          controls={controls?.(omnibox)}
          sendControls={
            <SendControls
              omnibox={omnibox}
              microphone={microphone?.(omnibox)}
              isDictating={isDictating}
              isDisabled={isTourActive}
            />
          }
          animateIn={animateIn}
          afterAnimationComplete={afterAnimationComplete}
        >
          <OmniboxField
            omnibox={omnibox}
            isMultiLine={isMultiLine}
            placeholder={
              <OmniboxGhostPlaceholder
                placeholders={placeholders}
                restingText={restingText}
                isAnimated={surface.isStartPage && !isOpen && placeholders[0] !== restingText}
              />
            }
            className={styles.field({ look })}
            hint={typeahead.text === firstSearch?.query ? firstSearch.inlineCTAText : undefined}
          />
        </Omnibar>
        {hasList && (
          <div ref={dropdownRef} className={styles.dropdown({ look })}>
            <OmniboxList omnibox={omnibox} />
            <OmniboxHints omnibox={omnibox} />
          </div>
        )}
        {hasList && <RowPreviewTooltip omnibox={omnibox} />}
      </div>
    </ScrollLock>
  );
}
