import { useAtom, useAtomValue, useSetAtom } from 'jotai';
import { memo, type ReactNode, useEffect, useRef } from 'react';
import { useLocation } from 'react-router';
import { actionSurface } from '#analytics/events/action-surface.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { ScrollLock } from '#ui/design/overlay/scroll-lock.tsx';
import { Tracer } from '#ui/design/tracer/tracer.tsx';
import { isFromSignInAtom } from '#ui/page/sign-in/sign-in.ts';
import { EndReason } from '../analytics/end-reasons.ts';
import { OmniboxErrorBoundary } from '../errors/omnibox-error-boundary.tsx';
import { OmniboxField } from '../field/omnibox-field.tsx';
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
import { useFirstSearch } from '../search/use-first-search.ts';
import { useRouteText } from '../search/use-route-text.ts';
import { useTypeahead } from '../search/use-typeahead.ts';
import { useFocusTypeaheadParam, useResetTypeaheadParam } from '../search/use-url-requests.ts';
import { hasPageOmniboxAtom, searchModalOpenAtom } from '../state/omnibox-state.ts';
import { useOmniboxSurface } from '../surface.ts';
import { type Omnibox, type OmniboxAttachments, useOmnibox } from '../use-omnibox.ts';
import * as styles from './page-omnibox.css.ts';
import { SendControls } from './send-controls.tsx';
import { useEntrance } from './use-entrance.ts';
import { useSteadyHeight } from './use-steady-height.ts';

/** Of the line round the bar when it appears. */
const outlineSeconds = 0.4;

export interface PageOmniboxProps {
  /** In place of what the empty field offers by itself. */
  placeholder?: string;
  /** What it offers by itself to users without connected apps. */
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
  afterAnimationComplete?: () => void;
}

/** The omnibox of a page: a field, and what was found below it. */
export const PageOmnibox = memo(function PageOmnibox(props: PageOmniboxProps) {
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
  const { pathname, state: locationState } = useLocation();
  const surface = useOmniboxSurface();
  const firstSearch = useFirstSearch(surface);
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
  useEffect(() => onOpenChange?.(isOpen), [isOpen, onOpenChange]);
  useRouteText(typeahead, surface);
  useResetTypeaheadParam(reset);
  useFocusTypeaheadParam(() => {
    reset();
    omnibox.inputRef.current?.focus();
    omnibox.openList();
  });

  const { inputRef } = omnibox;
  useResultFocusNavigation(inputRef);
  const [isFromSignIn, setIsFromSignIn] = useAtom(isFromSignInAtom);
  const isFromQuery =
    surface.isOnResults && isRecord(locationState) && 'querySubmissionTimestamp' in locationState;
  useEffect(() => {
    if (!isFromSignIn && !isFromQuery) return;
    setIsFromSignIn(false);
    // What had the keyboard is gone with the last page. The list waits until they write.
    if (document.activeElement === document.body) inputRef.current?.focus();
  }, [isFromSignIn, isFromQuery, setIsFromSignIn, inputRef]);

  const setHasPageOmnibox = useSetAtom(hasPageOmniboxAtom);
  useEffect(() => {
    setHasPageOmnibox(true);
    return () => setHasPageOmnibox(false);
  }, [setHasPageOmnibox]);
  const isModalOpen = useAtomValue(searchModalOpenAtom);
  useEffect(() => {
    if (isModalOpen) setIsOpen(false);
  }, [isModalOpen, setIsOpen]);

  const { mode } = typeahead;
  const isMultiLine = surface.isChatForward && look === 'raised';
  const { placeholders, restingText } = useOmniboxPlaceholders({
    modePlaceholder: isScopedMode(mode) ? t(scopedModes[mode].placeholder) : (placeholder ?? ''),
    isHome: surface.isStartPage,
    hasAttachments: omnibox.hasAttachments,
    isSmartChipsTourActive: isTourActive,
    personalizedPrompts,
  });
  const boxRef = useRef<HTMLDivElement>(null);
  const barRef = useRef<HTMLDivElement>(null);
  const { stage, end } = useEntrance(animateIn, afterAnimationComplete);
  // Who begins to work doesn't wait for it.
  if (isOpen && stage === 'outline') end('outline');
  const { close } = omnibox;
  useEffect(() => {
    if (!isOpen) return;
    const closeOutside = ({ target }: Event) => {
      const isInside = target instanceof Node && boxRef.current?.contains(target);
      if (!isInside) close(EndReason.TYPEAHEAD_CLOSED);
    };
    document.addEventListener('pointerdown', closeOutside);
    document.addEventListener('focusin', closeOutside);
    return () => {
      document.removeEventListener('pointerdown', closeOutside);
      document.removeEventListener('focusin', closeOutside);
    };
  }, [isOpen, close]);

  const hasList = isOpen && omnibox.results.length > 0;
  const dropdownRef = useRef<HTMLDivElement>(null);
  useSteadyHeight(dropdownRef, typeahead.isAnswered);
  const sendControls = (
    <SendControls
      omnibox={omnibox}
      microphone={microphone?.(omnibox)}
      isDictating={isDictating}
      isDisabled={isTourActive}
    />
  );
  return (
    <ScrollLock isActive={hasList}>
      <div ref={boxRef} className={styles.box}>
        <div ref={barRef} className={styles.bar({ look })} data-open={hasList}>
          {animateIn && (
            <Tracer
              parentRef={barRef}
              animate={stage === 'outline'}
              duration={outlineSeconds}
              onAnimationComplete={() => end('outline')}
            />
          )}
          <div
            className={joinClasses(
              styles.line({ look, isMultiLine }),
              styles.entering[stage].content,
            )}
            onAnimationEnd={() => end('content')}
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
            {!controls && sendControls}
          </div>
          {controls && (
            <div
              className={joinClasses(styles.controls, styles.entering[stage].controls)}
              onAnimationEnd={() => end('controls')}
            >
              {controls(omnibox)}
              <span className={styles.spring} />
              {sendControls}
            </div>
          )}
        </div>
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
