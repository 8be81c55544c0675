import {
  type ComponentPropsWithoutRef,
  type MouseEvent as ReactMouseEvent,
  type ReactNode,
  useEffect,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { backdropElevation, Layer } from '../layout/layer.tsx';
import * as styles from './click-outside.css.ts';

export interface ClickOutsideProps
  extends Omit<ComponentPropsWithoutRef<'div'>, 'children' | 'color'> {
  /** Called for each click and each context-menu click outside. */
  onClickOutside: (event: MouseEvent) => void;
  /** Only an active area listens and lays its backdrop over the page. */
  isActive?: boolean;
  /** Lets an outside click reach the page as well, instead of catching it with a backdrop. */
  shouldPropagateMouseEvents?: boolean;
  /** Whether the backdrop stands in a layer at the end of the document. */
  isClickThroughPortaled?: boolean;
  /** Counts clicks whose default action somebody prevented. */
  shouldClickOutsideWhenDefaultPrevented?: boolean;
  isBlock?: boolean;
  /** What counts as inside, with everything that it opens elsewhere in the document. */
  children?: ReactNode;
}

/** Reports clicks outside a part of the interface. Its other attributes go to the backdrop. */
export function ClickOutside({
  onClickOutside,
  isActive = false,
  shouldPropagateMouseEvents = false,
  isClickThroughPortaled = true,
  shouldClickOutsideWhenDefaultPrevented = true,
  isBlock = false,
  className,
  onClick,
  onContextMenu,
  children,
  ...others
}: ClickOutsideProps) {
  // Clicks that passed through the area, also by way of what it opened elsewhere.
  const [insideClicks] = useState(() => new WeakSet<Event>());
  const latest = useRef({ onClickOutside, shouldClickOutsideWhenDefaultPrevented });
  useEffect(() => {
    latest.current = { onClickOutside, shouldClickOutsideWhenDefaultPrevented };
  });

  useEffect(() => {
    if (!isActive) return;
    const timers = new Set<number>();

    // All decisions wait until the interface has handled the click itself.
    function later(action: () => void) {
      const timer = window.setTimeout(() => {
        timers.delete(timer);
        action();
      });
      timers.add(timer);
    }

    function judge(event: MouseEvent) {
      const options = latest.current;
      if (event.defaultPrevented && !options.shouldClickOutsideWhenDefaultPrevented) return;
      // The click on a label comes again as one on its field.
      if (event.target instanceof HTMLLabelElement) return;
      if (!insideClicks.has(event)) options.onClickOutside(event);
    }

    const judgeLater = (event: MouseEvent) => later(() => judge(event));

    // Otherwise the click that made the area active would count as one outside.
    later(() => {
      document.addEventListener('click', judgeLater, true);
      document.addEventListener('contextmenu', judgeLater, true);
    });
    return () => {
      for (const timer of timers) window.clearTimeout(timer);
      document.removeEventListener('click', judgeLater, true);
      document.removeEventListener('contextmenu', judgeLater, true);
    };
  }, [isActive, insideClicks]);

  const markInside = (event: ReactMouseEvent) => void insideClicks.add(event.nativeEvent);
  const markOutside = (event: ReactMouseEvent) => void insideClicks.delete(event.nativeEvent);

  return (
    <div
      className={joinClasses(
        'tvm-ClickOutside',
        styles.area({ isBlock }),
        isBlock && 'tvm-ClickOutside--block',
      )}
      onClickCapture={markInside}
      onContextMenuCapture={markInside}
    >
      {isActive && !shouldPropagateMouseEvents && (
        <Layer
          data-testid="tvmClickOutsideisActiveLayer"
          {...others}
          isPortaled={isClickThroughPortaled}
          _elevateByZ={backdropElevation}
          className={joinClasses('tvm-ClickOutside--backdrop', styles.backdrop, className)}
          onClick={(event) => {
            markOutside(event);
            onClick?.(event);
          }}
          onContextMenu={(event) => {
            markOutside(event);
            onContextMenu?.(event);
          }}
        />
      )}
      {children}
    </div>
  );
}
ClickOutside.displayName = 'ClickOutside';
