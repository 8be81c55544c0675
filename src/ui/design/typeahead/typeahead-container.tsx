import {
  Children,
  type HTMLAttributes,
  isValidElement,
  type KeyboardEvent,
  type MouseEvent,
  type ReactNode,
  type Ref,
  useCallback,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { joinClasses } from '../element/join-classes.ts';
import { useMenuMaxHeight } from '../menu/use-menu-max-height.ts';
import { type AnchorRef, anchorElement } from '../overlay/anchor.ts';
import { ClickOutside } from '../overlay/click-outside.tsx';
import { Overlay, type OverlayHandle } from '../overlay/overlay.tsx';
import type { Placement } from '../overlay/use-floating-box.ts';
import { Spinner } from '../progress/spinner.tsx';
import * as styles from './typeahead.css.ts';
import {
  BesideResultsContext,
  SectionPositionContext,
  useTypeaheadContext,
} from './typeahead-context.ts';
import { TypeaheadPrompt } from './typeahead-prompt.tsx';

export interface TypeaheadContainerHandle {
  /** Places the results again. */
  update: () => void;
}

export interface TypeaheadContainerProps extends HTMLAttributes<HTMLElement> {
  ref?: Ref<TypeaheadContainerHandle>;
  open?: boolean;
  /** What the results stand next to. */
  triggerRef?: AnchorRef;
  /** Pixels between the two. */
  triggerOffset?: number;
  placement?: Placement;
  positioningStrategy?: 'absolute' | 'fixed';
  /** Flips to stay in view. */
  auto?: boolean;
  /** Also looks for a new place when the input changes its size. */
  elementResize?: boolean;
  loading?: boolean;
  isEmptyQuery?: boolean;
  /** In place of the results while the query is empty. */
  emptyPrompt?: ReactNode;
  /** Draws the results where they stand instead of floating them. */
  omitOverlay?: boolean;
  /** The sections of results. */
  children?: ReactNode;
}

/** The results of a typeahead. */
export function TypeaheadContainer({ open = false, ...props }: TypeaheadContainerProps) {
  return open && Children.toArray(props.children).length > 0 ? <OpenContainer {...props} /> : null;
}
TypeaheadContainer.displayName = 'Container';

function OpenContainer({
  ref,
  triggerRef,
  triggerOffset = 4,
  placement = 'bottom-start',
  positioningStrategy = 'absolute',
  auto = true,
  elementResize = false,
  loading = false,
  isEmptyQuery = false,
  emptyPrompt,
  omitOverlay = false,
  role = 'listbox',
  'aria-label': label,
  'aria-labelledby': labelledBy,
  className,
  children,
  onMouseDown,
  onKeyDown,
  ...others
}: Omit<TypeaheadContainerProps, 'open'>) {
  const typeahead = useTypeaheadContext('Typeahead.Container');
  const { contentRef, containerId, inlineProps, setIsTypeaheadDropdownVisible } = typeahead;
  const { t } = useTranslation();
  const overlayRef = useRef<OverlayHandle>(null);
  const canvasRef = useRef<HTMLDivElement>(null);
  const [besideResults, setBesideResults] = useState<HTMLElement | null>(null);
  const [heightAbove] = useState(() => (auto ? heightAboveField(triggerRef) : undefined));
  const { styles: canvasStyle } = useMenuMaxHeight({
    hasMaxHeight: typeahead.hasMaxHeight || heightAbove,
    contentRef: canvasRef,
  });
  useImperativeHandle(ref, () => ({ update: () => overlayRef.current?.update() }), []);

  const rowCount = typeahead.menuRows.items.size;
  const hasPrompt = isEmptyQuery && Boolean(emptyPrompt);
  const isVisible = loading || hasPrompt || rowCount > 0;
  useLayoutEffect(() => {
    setIsTypeaheadDropdownVisible(isVisible);
    return () => setIsTypeaheadDropdownVisible(false);
  }, [isVisible, setIsTypeaheadDropdownVisible]);

  // Above the input the place depends on the height.
  // biome-ignore lint/correctness/useExhaustiveDependencies: these change the height
  useLayoutEffect(() => overlayRef.current?.update(), [rowCount, loading, hasPrompt]);

  const attachPanel = useCallback(
    (panel: HTMLDivElement | null) => {
      contentRef.current = panel;
    },
    [contentRef],
  );
  const panel = {
    ...others,
    ref: attachPanel,
    onKeyDown,
    onMouseDown(event: MouseEvent<HTMLElement>) {
      // The input loses the focus to the press, but the user hasn't left.
      typeahead.setSyntheticFocus();
      onMouseDown?.(event);
    },
  };

  const list = {
    // A list box holds options, and a prompt is none.
    role: loading || hasPrompt ? 'group' : role,
    id: containerId,
    'aria-label': label,
    'aria-labelledby': labelledBy,
    'aria-busy': loading || undefined,
  };

  let content: ReactNode;
  if (loading) {
    content = (
      <div {...list}>
        <TypeaheadPrompt>
          <Spinner size="small" aria-valuetext={t('loading')} />
        </TypeaheadPrompt>
      </div>
    );
  } else if (hasPrompt) content = <div {...list}>{emptyPrompt}</div>;
  else {
    content = (
      // Rows have to be there to register, and only then there is something to see.
      <div hidden={rowCount === 0} className={styles.results}>
        <div {...list} className={styles.list}>
          <BesideResultsContext value={besideResults}>
            {Children.toArray(children).map((section, position) => (
              <SectionPositionContext
                key={isValidElement(section) ? section.key : position}
                value={position}
              >
                {section}
              </SectionPositionContext>
            ))}
          </BesideResultsContext>
        </div>
        <div ref={setBesideResults} className={styles.list} />
      </div>
    );
  }

  if (omitOverlay || typeahead.shouldOmitWrapperOverlay) {
    return (
      // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the rows
      <div
        {...panel}
        onKeyDown={(event: KeyboardEvent<HTMLElement>) => {
          if (event.key === 'Tab') {
            event.preventDefault();
            // The results stand in the page and stay there.
            event.stopPropagation();
            typeahead.focusTrigger();
          }
          onKeyDown?.(event);
        }}
        className={joinClasses(
          'tvm-Typeahead-container__omit-overlay-results-wrapper',
          styles.panelInPlace,
          className,
        )}
      >
        {content}
      </div>
    );
  }

  const overlay = (
    <Overlay
      ref={overlayRef}
      anchorRef={triggerRef}
      placement={placement}
      positioningStrategy={positioningStrategy}
      auto={auto}
      elementResize={elementResize}
      isPortaled={typeahead.isPortaled}
      offsetDistance={triggerOffset}
      setWidthSameAsAnchor={!inlineProps}
    >
      <div
        {...panel}
        data-visible={isVisible}
        className={joinClasses('tvm-Typeahead-container', styles.container, className)}
      >
        <div
          ref={canvasRef}
          className={joinClasses('tvm-Typeahead-container--canvas', styles.canvas)}
          style={canvasStyle}
        >
          {content}
        </div>
      </div>
    </Overlay>
  );
  if (!inlineProps) return overlay;
  return (
    <ClickOutside
      className="tvm-Typeahead-backdrop"
      isActive
      isClickThroughPortaled={typeahead.isPortaled}
      onClickOutside={() => typeahead.closeMenu({ autoFocus: false })}
    >
      {overlay}
    </ClickOutside>
  );
}

/** Pixels below a field that are enough for its results. */
const enoughRoom = 200;

/**
 * The height in pixels at which long results fit above a field that stands near the lower edge of the
 * window. Uncapped they would fit on neither side, and stay below in what little room there is.
 */
function heightAboveField(fieldRef: AnchorRef | undefined): number | undefined {
  const field = anchorElement(fieldRef)?.getBoundingClientRect();
  if (!field) return undefined;
  const roomBelow = window.innerHeight - field.bottom;
  return roomBelow < enoughRoom && roomBelow < field.top ? Math.floor(field.top * 0.9) : undefined;
}
