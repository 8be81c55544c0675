/*
 * Draws a row of buttons and moves those that don't fit into a menu at its end. Every button is
 * also drawn as an invisible copy, and an observer reports which copies lie fully inside their
 * row. Those answers are kept by button id and decide on the next render what goes into the row
 * and what into the menu. The copies stay in place whatever is shown, so a button in the menu can
 * still be found to fit again.
 */
import {
  Children,
  cloneElement,
  isValidElement,
  type ReactElement,
  type ReactNode,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Slot } from '../element/slot.tsx';
import { Menu } from '../menu/menu.ts';
import type { ButtonProps } from './button.tsx';
import * as styles from './button-bar.css.ts';

type ButtonElement = ReactElement<ButtonProps & { id: string }>;
type TriggerElement = ReactElement<ButtonProps & { 'data-testid'?: string }>;

export interface ButtonBarOverflowProps {
  /** Buttons, each with an `id` of its own. */
  children: ReactNode;
  /** Opens the menu with the buttons that don't fit. */
  menuTrigger: TriggerElement;
  /** Shows every button, whether it fits or not. */
  isDisabled?: boolean;
}

/** Before the ids of the copies that are measured. */
const copyPrefix = 'tvm-ButtonBar-copy-';

/** A row of buttons. Those that don't fit move into a menu at its end. */
export function ButtonBarOverflow({
  children,
  menuTrigger,
  isDisabled = false,
}: ButtonBarOverflowProps) {
  const measuredRef = useRef<HTMLDivElement>(null);
  const buttons = Children.toArray(children).filter(isButton);
  // The array is new on every render, but this string changes only with the ids, so the observer
  // isn't set up again each time. Ids must be free of spaces, since the string is split at them,
  // and distinct, since two alike would share one answer.
  const ids = buttons.map(({ props }) => props.id).join(' ');
  const fits = useFittingButtons(measuredRef, ids);
  // A button not measured yet is in neither list, so at first the row is empty and no menu flashes
  // up. When disabled, all are shown without waiting.
  const visible = buttons.filter(({ props }) => isDisabled || fits.get(props.id));
  const hidden = buttons.filter(({ props }) => fits.get(props.id) === false);
  const hasMenu = !isDisabled && hidden.length > 0;

  // While there is a menu, a copy of its trigger takes room in the measured row as well. To come
  // back in full, the buttons must fit beside it: with 424 pixels of buttons, a gap of 8 and a
  // trigger of 60, from 492 on.
  return (
    <div className={joinClasses('tvm-ButtonBar-overflow', styles.bar)}>
      <div className={joinClasses('tvm-ButtonBar-overflow-content', styles.row)}>
        {visible}
        {hasMenu && (
          <Menu.Wrapper className="tvm-ButtonBar-menu">
            {({ getTriggerProps, getContentProps }) => (
              <>
                <Slot {...getTriggerProps()}>{menuTrigger}</Slot>
                <Menu.Content {...getContentProps()}>
                  <Menu.Segment>{hidden.map(menuItemOf)}</Menu.Segment>
                </Menu.Content>
              </>
            )}
          </Menu.Wrapper>
        )}
      </div>
      <div
        aria-hidden="true"
        className={joinClasses(
          'tvm-ButtonBar-overflow-content',
          'tvm-ButtonBar-overflow-content-shadow',
          styles.row,
          styles.measured,
        )}
      >
        <div
          ref={measuredRef}
          className={joinClasses('tvm-ButtonBar-overflow-buttons', styles.measuredButtons)}
        >
          {buttons.map((button) =>
            cloneElement(button, {
              id: `${copyPrefix}${button.props.id}`,
              'aria-hidden': true,
              tabIndex: -1,
              // The caller means the button that is seen.
              ref: null,
            }),
          )}
        </div>
        {hasMenu &&
          cloneElement(menuTrigger, {
            ref: null,
            tabIndex: -1,
            'data-testid': `${copyPrefix}${menuTrigger.props['data-testid'] ?? ''}`,
          })}
      </div>
    </div>
  );
}
ButtonBarOverflow.displayName = 'ButtonBar.Overflow';

export const ButtonBar = { Overflow: ButtonBarOverflow };

/**
 * Children without a string `id` are dropped from both the row and the menu, as their measurement
 * could not be matched to them.
 */
function isButton(child: ReactNode): child is ButtonElement {
  return isValidElement<ButtonProps>(child) && typeof child.props.id === 'string';
}

/** Which buttons stand in the row in full, by id; empty until they have been measured. */
function useFittingButtons(
  measuredRef: { readonly current: HTMLElement | null },
  ids: string,
): ReadonlyMap<string, boolean> {
  const [fits, setFits] = useState<ReadonlyMap<string, boolean>>(new Map());
  const known = useMemo(() => new Set(ids.split(' ')), [ids]);

  useEffect(() => {
    const root = measuredRef.current;
    if (!root) return;
    // An observer reports each element once when it starts to watch it, so every copy gets an
    // answer even if nothing moves afterwards.
    const observer = new IntersectionObserver(
      (entries) =>
        setFits((current) => {
          // The entries hold only copies whose state has changed; the others keep their last
          // answer. Ids of buttons that are gone are dropped.
          const next = new Map([...current].filter(([id]) => known.has(id)));
          for (const { target, intersectionRatio } of entries) {
            // Back from the copy to its button: `tvm-ButtonBar-copy-Share` becomes `Share`. A
            // button that is cut off even slightly counts as not fitting.
            next.set(target.id.slice(copyPrefix.length), intersectionRatio === 1);
          }
          return next;
        }),
      { root, threshold: 1 },
    );
    for (const copy of root.children) observer.observe(copy);
    return () => observer.disconnect();
  }, [measuredRef, known]);

  return fits;
}

/** The button as a row of the menu. */
function menuItemOf({ props }: ButtonElement) {
  // Only these props reach the menu; the look of the button, such as its size or style, stays
  // behind.
  const { id, href, target, disabled, tone, withIconStart, withIconEnd, onClick, children } = props;
  const item = {
    disabled,
    onClick,
    withLeftAccessory: withIconStart,
    withRightAccessory: withIconEnd,
    tone: tone === 'destructive' ? tone : 'neutral',
    children,
  } as const;
  // A button with an `href` stays a link in the menu, so it can still open in its `target`.
  return href === undefined ? (
    <Menu.ActionItem key={id} {...item} />
  ) : (
    <Menu.LinkItem key={id} {...item} href={href} target={target} />
  );
}
