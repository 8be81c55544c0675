import {
  Children,
  type ComponentPropsWithoutRef,
  cloneElement,
  Fragment,
  isValidElement,
  type ReactElement,
  type ReactNode,
  type Ref,
  useCallback,
  useImperativeHandle,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { IconButtonProps } from '../button/icon-button.tsx';
import { joinClasses } from '../element/join-classes.ts';
import { ChevronRight } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { useResizeObserverEntry } from '../menu/use-resize-observer-entry.ts';
import type { ElementHandle } from '../overlay/anchor.ts';
import { Text } from '../text/text.tsx';
import { Title } from '../text/title.tsx';
import { OppositeMode } from '../theme/opposite-mode.tsx';
import * as styles from './breadcrumb.css.ts';
import { BreadcrumbContext, MeasuredIndexContext } from './breadcrumb-context.ts';
import { layoutByCount, layoutByWidth } from './breadcrumb-layout.ts';
import { BreadcrumbLink, type BreadcrumbLinkProps } from './breadcrumb-link.tsx';
import { BreadcrumbOverflow, type OverflowEventHandlers } from './breadcrumb-overflow.tsx';
import {
  type BreadcrumbSize,
  type BreadcrumbTypography,
  breadcrumbLook,
  dividers,
  dividerWidth,
  overflowButtonWidth,
} from './breadcrumb-size.ts';

export interface BreadcrumbProps extends Omit<ComponentPropsWithoutRef<'nav'>, 'children'> {
  ref?: Ref<ElementHandle> | undefined;
  /** `Breadcrumb.Link` elements, the root first and the current place last. */
  children: ReactNode;
  size?: BreadcrumbSize | 'standard';
  /** By default "text" for the small size and "title" for the others. */
  typography?: BreadcrumbTypography;
  /** The root may be hidden like any other link: they leave from the start of the path. */
  isRootOverflow?: boolean;
  /** The root stays on the line even when space is short. Not with `isRootOverflow`. */
  alwaysShowRoot?: boolean;
  /** So many links, however wide the line is. 0 fits them to the width. */
  linksDisplayed?: number;
  hasTrailingDivider?: boolean;
  /** For the button that opens the hidden links. Name it with `aria-label`. */
  overflowTriggerProps?: IconButtonProps;
  overflowEventHandlers?: OverflowEventHandlers;
  /** Drawn in the opposite mode. */
  inverse?: boolean;
}

interface Segment {
  key: string;
  item: ReactElement;
  width: number;
  linkProps: BreadcrumbLinkProps;
}

const noProps = {};

/** A path of links on one line. What doesn't fit moves into a menu. */
export function Breadcrumb({
  ref,
  children,
  size: givenSize = 'medium',
  typography: givenTypography,
  isRootOverflow = false,
  alwaysShowRoot = false,
  linksDisplayed = 0,
  hasTrailingDivider = false,
  overflowTriggerProps = noProps,
  overflowEventHandlers,
  inverse = false,
  className,
  ...others
}: BreadcrumbProps) {
  const { size, typography } = breadcrumbLook(givenSize, givenTypography);
  const innerRef = useRef<HTMLDivElement>(null);
  useImperativeHandle(ref, () => ({
    get contextElement() {
      return innerRef.current;
    },
  }));
  const { nodeRef, observerEntry } = useResizeObserverEntry();
  const { segments, updateSegment } = useSegments(children);
  const [remeasureCounter, setRemeasureCounter] = useState(0);

  const hasFixedCount = linksDisplayed > 0;
  const { inline, overflow } = hasFixedCount
    ? layoutByCount(segments, { count: linksDisplayed, isRootOverflow })
    : layoutByWidth(segments, {
        availableWidth: observerEntry?.contentRect.width ?? 0,
        dividerWidth: dividerWidth(size),
        overflowButtonWidth: overflowButtonWidth(typography),
        hasTrailingDivider,
        isRootOverflow,
        alwaysShowRoot,
      });

  const context = useMemo(
    () => ({
      typography,
      size,
      updateSegment,
      hasTrailingDivider,
      overflowTriggerProps,
      remeasureCounter,
      requestRemeasure: () => setRemeasureCounter((count) => count + 1),
    }),
    [typography, size, updateSegment, hasTrailingDivider, overflowTriggerProps, remeasureCounter],
  );

  const divider = (modifier?: string) => (
    <UIIcon
      src={ChevronRight}
      height={dividers[size].icon}
      className={joinClasses('tvm-Breadcrumb-divider', modifier, styles.divider({ size }))}
    />
  );
  const overflowMenu = overflow.length > 0 && (
    <Fragment key="overflow">
      <BreadcrumbOverflow links={overflow} eventHandlers={overflowEventHandlers} />
      {divider('tvm-Breadcrumb-divider--overflowRight')}
    </Fragment>
  );
  const startsWithOverflow = inline.length === 1 || isRootOverflow;

  const Measure = typography === 'title' ? Title : Text;
  const line = (
    <BreadcrumbContext value={context}>
      <Measure
        tagName="span"
        size={size}
        aria-hidden="true"
        className={joinClasses('tvm-Breadcrumb--widthCalcUtil', styles.measure)}
      >
        {segments.map(({ key, item }, index) => (
          <MeasuredIndexContext key={key} value={index}>
            {measuringCopy(item, index)}
          </MeasuredIndexContext>
        ))}
      </Measure>
      <nav
        {...others}
        ref={hasFixedCount ? undefined : nodeRef}
        className={joinClasses(
          'tvm-Breadcrumb',
          size === 'small' && 'tvm-Breadcrumb--small',
          `tvm-Breadcrumb--size-${size}`,
          `tvm-Breadcrumb--typography-${typography}`,
          hasFixedCount && 'tvm-Breadcrumb--linksDisplayed',
          styles.breadcrumb({ hasFixedCount }),
          className,
        )}
      >
        <div ref={innerRef} className={joinClasses('tvm-Breadcrumb-inner', styles.inner)}>
          {startsWithOverflow && overflowMenu}
          {inline.map(({ key, item }, index) => (
            <Fragment key={key}>
              {item}
              {index < inline.length - 1 &&
                divider(
                  index === 0 && overflow.length > 0 && !isRootOverflow
                    ? 'tvm-Breadcrumb-divider--overflowLeft'
                    : undefined,
                )}
              {index === 0 && !startsWithOverflow && overflowMenu}
            </Fragment>
          ))}
          {hasTrailingDivider && divider('tvm-Breadcrumb-Divider--trailing')}
        </div>
      </nav>
    </BreadcrumbContext>
  );
  return inverse ? <OppositeMode>{line}</OppositeMode> : line;
}
Breadcrumb.displayName = 'Breadcrumb';
Breadcrumb.Link = BreadcrumbLink;

type Measures = ReadonlyMap<number, Pick<Segment, 'width' | 'linkProps'>>;

/**
 * The links with what their copies report. Until the copies of new children have reported, which
 * they do before anything is painted, the former widths count: an open menu stays open.
 */
function useSegments(children: ReactNode) {
  const [measures, setMeasures] = useState<Measures>(new Map());

  // A new function makes all copies report again.
  // biome-ignore lint/correctness/useExhaustiveDependencies: other children have other widths
  const updateSegment = useCallback(
    (index: number, { _originalId, ...linkProps }: BreadcrumbLinkProps, width: number) => {
      const measure = { width: Math.ceil(width), linkProps: { ...linkProps, id: _originalId } };
      setMeasures((known) => new Map(known).set(index, measure));
    },
    [children],
  );

  const segments = Children.toArray(children)
    .filter((child) => isValidElement(child))
    .map((item, index): Segment => {
      const measure = measures.get(index);
      return {
        key: String(item.key),
        item,
        width: measure?.width ?? 0,
        linkProps: measure?.linkProps ?? {},
      };
    });
  return { segments, updateSegment };
}

/** The copy must not have the id of the link, and remembers it for the menu. */
function measuringCopy(item: ReactElement, index: number) {
  const props: BreadcrumbLinkProps = { id: `tvm-Breadcrumb-measure-${index}` };
  if (isLink(item)) props._originalId = item.props.id;
  return cloneElement(item, props);
}

function isLink(item: ReactElement): item is ReactElement<BreadcrumbLinkProps> {
  return item.type === BreadcrumbLink;
}
