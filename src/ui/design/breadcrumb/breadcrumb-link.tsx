/*
 * Draws one place of the path: a span for the current place, an anchor for the others. Breadcrumb
 * also renders every link as a measuring copy, which finds an index in MeasuredIndexContext and
 * reports its width and props through updateSegment. When the line is laid out by width, the
 * reported widths decide which links fit, and the reported props are what the menu of hidden links
 * is built from. The items of that menu share the drag state hook with the links on the line.
 */
import {
  type ComponentPropsWithoutRef,
  type DragEvent,
  type MouseEvent,
  type ReactElement,
  type ReactNode,
  type Ref,
  type RefObject,
  useContext,
  useLayoutEffect,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useMergedRef } from '../element/use-merged-ref.ts';
import { Text } from '../text/text.tsx';
import { Title } from '../text/title.tsx';
import * as styles from './breadcrumb.css.ts';
import { BreadcrumbContext, MeasuredIndexContext } from './breadcrumb-context.ts';
import type { BreadcrumbLook } from './breadcrumb-size.ts';

type DragHandler = (event: DragEvent<HTMLElement>) => void;

/**
 * Drag handlers are typed for any HTMLElement because the same ones run on the span, the anchor or
 * an item of the menu.
 */
export interface BreadcrumbLinkProps
  extends Omit<ComponentPropsWithoutRef<'a'>, 'href' | 'onClick' | DragEventName> {
  children?: ReactNode;
  /** Drawn before the label. */
  withLeftIcon?: ReactNode;
  /** Drawn only while the link stands in the menu of hidden links. */
  withMenuItemIcon?: ReactNode;
  /** The place where the user is. */
  isCurrentPath?: boolean;
  /** An address, or what to do when the link is chosen. */
  href?: string | ((event: unknown) => void) | undefined;
  onClick?: ((event: MouseEvent<HTMLElement>) => void) | undefined;
  onDrop?: DragHandler | undefined;
  onDragEnter?: DragHandler | undefined;
  onDragOver?: DragHandler | undefined;
  onDragLeave?: DragHandler | undefined;
  linkContentRef?: Ref<HTMLSpanElement> | undefined;
  /** The id of the link that a measuring copy stands for. */
  _originalId?: string | undefined;
}

type DragEventName = 'onDrop' | 'onDragEnter' | 'onDragOver' | 'onDragLeave';

/** One place of the path. */
export function BreadcrumbLink(props: BreadcrumbLinkProps) {
  // The menu icon and _originalId are taken out so that spreading the others doesn't put them on
  // the DOM element.
  const {
    id,
    className,
    children,
    withLeftIcon,
    withMenuItemIcon: _menuItemIcon,
    isCurrentPath = false,
    href,
    onClick,
    onDrop,
    onDragEnter,
    onDragOver,
    onDragLeave,
    linkContentRef,
    _originalId,
    ...others
  } = props;
  const look = useContext(BreadcrumbContext);
  const contentRef = useRef<HTMLSpanElement>(null);
  // Takes all the props, not just the others, since the menu needs href, the handlers and the menu
  // icon too.
  useMeasuring(contentRef, props);
  const { isDraggedOver, dragHandlers } = useDragOver({
    onDrop,
    onDragEnter,
    onDragOver,
    onDragLeave,
  });

  const content = (
    <BreadcrumbText look={look} isCurrent={isCurrentPath}>
      <span
        ref={useMergedRef(linkContentRef, contentRef)}
        className={joinClasses('tvm-Breadcrumb-link-inner', styles.linkInner)}
      >
        {withLeftIcon && (
          <span className={joinClasses('tvm-Breadcrumb-link-icon', styles.linkIcon)}>
            {withLeftIcon}
          </span>
        )}
        <span className={joinClasses('tvm-Breadcrumb-link-text', styles.linkText)}>{children}</span>
      </span>
    </BreadcrumbText>
  );
  // The current place still tells its drag handlers but never gets the look of a drop target.
  const shared = {
    ...others,
    ...dragHandlers,
    id,
    className: joinClasses(
      'tvm-Breadcrumb-link',
      isCurrentPath && 'tvm-Breadcrumb-link--current',
      isDraggedOver && !isCurrentPath && 'tvm-Breadcrumb-link--dragged-over',
      styles.link({ isCurrentPath, isDraggedOver: isDraggedOver && !isCurrentPath }),
      className,
    ),
  };
  // The current place leads nowhere: href and onClick have no effect on it.
  if (isCurrentPath) {
    return (
      <span {...shared} aria-current="page">
        {content}
      </span>
    );
  }

  // A function given as href runs before onClick. A string is left to the browser, which follows
  // it unless onClick prevents that.
  function choose(event: MouseEvent<HTMLElement>) {
    // Without an address of its own it would lead to the top of the page.
    if (typeof href !== 'string') event.preventDefault();
    if (typeof href === 'function') href(event);
    onClick?.(event);
  }
  // The "#" keeps the anchor a link that keys can reach and press when href is a function or
  // absent.
  return (
    <a {...shared} href={typeof href === 'string' ? href : '#'} tabIndex={0} onClick={choose}>
      {content}
    </a>
  );
}
BreadcrumbLink.displayName = 'Breadcrumb.Link';

export interface BreadcrumbTextProps {
  look: BreadcrumbLook;
  isCurrent?: boolean;
  children: ReactNode;
}

/**
 * The look comes from the context, so a copy and its link use the same font and the measured width
 * holds for both.
 */
function BreadcrumbText({ look, isCurrent = false, children }: BreadcrumbTextProps): ReactElement {
  const Label = look.typography === 'title' ? Title : Text;
  return (
    <Label
      tagName="span"
      size={look.size}
      color={isCurrent ? 'standard' : 'faint'}
      className={joinClasses('tvm-Breadcrumb-link-content', styles.linkContent)}
    >
      {children}
    </Label>
  );
}

/** Whether something is held over an element, which tells its owner's handlers as well. */
export function useDragOver(handlers: Pick<BreadcrumbLinkProps, DragEventName>): {
  isDraggedOver: boolean;
  dragHandlers: Record<DragEventName, DragHandler>;
} {
  const [isDraggedOver, setIsDraggedOver] = useState(false);
  const during =
    (name: DragEventName, isOver: boolean): DragHandler =>
    (event) => {
      // Leaving for a child element also ends the state, but dragover keeps firing while something
      // is held there and sets it again.
      setIsDraggedOver(isOver);
      handlers[name]?.(event);
    };
  return {
    isDraggedOver,
    dragHandlers: {
      onDrop: during('onDrop', false),
      onDragEnter: during('onDragEnter', true),
      onDragOver: during('onDragOver', true),
      onDragLeave: during('onDragLeave', false),
    },
  };
}

/** Lets a measuring copy report itself: when it appears, when asked, and when its size changes. */
function useMeasuring(contentRef: RefObject<HTMLElement | null>, props: BreadcrumbLinkProps) {
  const index = useContext(MeasuredIndexContext);
  const { updateSegment, remeasureCounter } = useContext(BreadcrumbContext);
  // Lets a later report from the observer send the props of the latest render without setting up
  // the observer anew for each one.
  const latestProps = useRef(props);
  // Must stay before the reporting effect: effects of a component run in order, so a report would
  // otherwise send the props of the render before.
  useLayoutEffect(() => {
    latestProps.current = props;
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: the counter asks for another report
  useLayoutEffect(() => {
    const content = contentRef.current;
    // Without an index this is no measuring copy, and nothing is observed.
    if (index === null || !content) return;
    const report = () =>
      updateSegment(index, latestProps.current, content.getBoundingClientRect().width);
    report();
    // The width changes when the font arrives, too.
    let knownWidth = content.getBoundingClientRect().width;
    // An observer also fires once when it starts, and when only the height changes. Comparing
    // widths keeps those calls from setting state again.
    const observer = new ResizeObserver(() => {
      const { width } = content.getBoundingClientRect();
      if (width === knownWidth) return;
      knownWidth = width;
      report();
    });
    observer.observe(content);
    // Otherwise an observer from an earlier run would go on reporting under its old index.
    return () => observer.disconnect();
  }, [contentRef, index, updateSegment, remeasureCounter]);
}
