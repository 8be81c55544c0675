/*
 * Draws the panel of one menu level and steers its motion. During each render the next motion is
 * worked out from the open flag, the menu context and what the previous render stored; `useMotion`
 * plays it on the canvas element and calls back when it ends. Given a motion provider, that
 * component animates instead and receives the panel as a function of styles. A submenu learns from
 * `MenuContentContext` whether the root menu is open, and hands that on to the content inside it.
 */
import {
  type CSSProperties,
  useContext,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { useMotion } from '../motion/use-motion.ts';
import { type AnchorRef, anchorElement } from '../overlay/anchor.ts';
import { sideOf } from '../overlay/place-arrow.ts';
import { useTheme } from '../theme/use-theme.ts';
import { inlineVars } from '../tokens/map-style-props.ts';
import * as styles from './menu.css.ts';
import type { MenuContentProps } from './menu-content.tsx';
import { MenuContentContext, useMenuContext } from './menu-context.ts';
import {
  nextPanelMotion,
  type PanelMotion,
  panelMotion,
  panelMotionStates,
} from './menu-motion.ts';
import { MenuOverlay } from './menu-overlay.tsx';

/** What `Menu.Content` draws from its first opening on. */
export function MenuPanel({
  ref,
  open = false,
  triggerRef,
  placement = 'bottom-start',
  auto = true,
  triggerOffset = 4,
  positioningStrategy = 'absolute',
  minWidth = 90,
  onContentOpened,
  onTransitionComplete,
  motionProvider: MotionProvider,
  tabIndex: _tabIndex,
  className,
  children,
  ...others
}: MenuContentProps) {
  const menu = useMenuContext('Menu.Content');
  const outerContent = useContext(MenuContentContext);
  // The root answers with its own `open`; a submenu repeats what the panel around it says, so the
  // answer travels down through any depth. A submenu without a panel around it counts the root as
  // closed.
  const isRootMenuOpen = menu.isSubmenu ? (outerContent?.isRootMenuOpen ?? false) : open;
  const overlayRef = useRef<{ update: () => void }>(null);
  const canvasRef = useRef<HTMLDivElement>(null);
  const { contentRef } = menu;

  useImperativeHandle(
    ref,
    () => ({
      // The overlay is looked up at the call, so this does nothing while no panel is drawn.
      update: () => overlayRef.current?.update(),
      // A getter, because the handle outlives single openings while the `nav` element comes and
      // goes with them.
      get contextElement() {
        return contentRef.current;
      },
    }),
    [contentRef],
  );

  // The `open` of the previous render, from which a fresh opening is told.
  const [wasOpen, setWasOpen] = useState(false);
  // A submenu that slides has been waiting beside its parent.
  const [motion, setMotion] = useState<PanelMotion>(
    menu.isSubmenu && menu.slideSubmenu ? panelMotion.slideOutToRight : panelMotion.rest,
  );
  const nextMotion = nextPanelMotion({
    current: motion,
    isOpen: open,
    hasJustOpened: open && !wasOpen,
    hasActiveSubmenu: menu.hasActiveSubmenu,
    isRootMenuOpen,
    isSubmenu: menu.isSubmenu,
    slides: menu.slideSubmenu,
  });
  // Setting state while rendering makes React render again at once, before the children. Both
  // conditions are needed to end that loop. On an opening the first pass has `hasJustOpened` true;
  // the second finds `wasOpen` true and goes on from the motion just stored.
  if (open !== wasOpen) setWasOpen(open);
  if (nextMotion !== motion) setMotion(nextMotion);

  function completeTransition({ currentState }: { currentState: PanelMotion }) {
    const { open: opened, slideInFromLeft, slideInFromRight, rest } = panelMotion;
    // These three motions end with the panel in view. Any other, such as `slideOutToRight`, is
    // reported as not open.
    const isOpen =
      currentState === opened ||
      currentState === slideInFromRight ||
      currentState === slideInFromLeft;
    onTransitionComplete?.({ isOpen });
    // Once the whole menu is closed the stored motion goes back to rest, so the next opening
    // doesn't start from an old slide.
    if (!isRootMenuOpen) setMotion(rest);
  }

  const direction = sideOf(placement) === 'top' ? 'up' : 'down';
  // A record given anew in every render must not start the motion again.
  const offsetKey = JSON.stringify(triggerOffset);
  // Equal offsets give equal strings, so the states keep their identity between renders. They are
  // empty with a motion provider, which does the animating itself.
  const states = useMemo(
    () => (MotionProvider ? {} : panelMotionStates(direction, JSON.parse(offsetKey))),
    [MotionProvider, direction, offsetKey],
  );
  const { isMotionRunning } = useMotion({
    elementRef: canvasRef,
    states,
    currentState: nextMotion,
    onTransitionComplete: completeTransition,
  });

  const triggerWidth = useTriggerWidth(open, triggerRef);
  // Either the setting of the whole menu or the `minWidth` of this panel can ask for the width of
  // the trigger.
  const matchesTrigger = menu.shouldMatchContainerWidth || minWidth === 'matchContainingWidth';

  // biome-ignore lint/correctness/useExhaustiveDependencies: it reports the opening, nothing else
  useEffect(() => {
    if (open) onContentOpened?.();
  }, [open]);

  const contentContext = useMemo(
    () => ({ placement, offset: triggerOffset, triggerRef, isRootMenuOpen }),
    [placement, triggerOffset, triggerRef, isRootMenuOpen],
  );
  const { getThemeProps, getInverseProps } = useTheme();
  const { className: themeClass, style: themeStyle } = menu.inverse
    ? getInverseProps()
    : getThemeProps();

  // The submenu has taken its place.
  const isBehindSubmenu =
    menu.slideSubmenu && open && menu.hasActiveSubmenu && !isMotionRunning && !MotionProvider;

  // A function, since a motion provider supplies styles for two elements: the outer overlay and
  // the scrolling canvas. The order of the spreads matters: `minWidth` and the hiding behind a
  // submenu come after `overlayStyle` and win over it. Hiding, unlike removing, keeps the children
  // mounted, and with them a submenu drawn among them.
  const panel = ({
    canvasStyle,
    overlayStyle,
  }: {
    canvasStyle?: CSSProperties;
    overlayStyle?: CSSProperties;
  }) => (
    <MenuContentContext value={contentContext}>
      <MenuOverlay
        ref={overlayRef}
        triggerRef={triggerRef}
        placement={placement}
        positioningStrategy={positioningStrategy}
        triggerOffset={triggerOffset}
        auto={auto}
        slides={menu.slideSubmenu}
        isPortaled={menu.isPortaled}
        onAvailableHeight={menu.setMaxMenuHeight}
        className={menu.inverse ? themeClass : undefined}
        style={{
          ...(menu.inverse && themeStyle),
          ...overlayStyle,
          minWidth: matchesTrigger ? triggerWidth : minWidth,
          ...(isBehindSubmenu && { visibility: 'hidden', pointerEvents: 'none' }),
        }}
      >
        <nav
          {...others}
          ref={contentRef}
          tabIndex={-1}
          className={joinClasses(
            'tvm-Menu-content',
            `tvm-Menu-content--${placement}`,
            styles.content,
            className,
          )}
        >
          <div
            ref={canvasRef}
            className={styles.canvas}
            style={{
              ...canvasStyle,
              ...(menu.maxHeight !== undefined &&
                inlineVars({ [styles.maxHeight]: `${menu.maxHeight}px` })),
            }}
          >
            {children}
          </div>
        </nav>
      </MenuOverlay>
    </MenuContentContext>
  );

  // The provider is rendered even while the menu is closed; drawing the panel or not is left to
  // it.
  if (MotionProvider) {
    // The provider hears of opening and closing through `isOpen`, so `submenuMotion` shows rest
    // for those two.
    const isOpeningOrClosing = nextMotion === panelMotion.open || nextMotion === panelMotion.close;
    return (
      <MotionProvider
        animationDirection={direction}
        offset={triggerOffset}
        isOpen={open}
        isSubmenu={menu.isSubmenu}
        submenuMotion={isOpeningOrClosing ? panelMotion.rest : nextMotion}
        slideSubmenu={menu.slideSubmenu}
        isRootMenuOpen={isRootMenuOpen}
        onTransitionComplete={({ isOpen }) => onTransitionComplete?.({ isOpen })}
      >
        {panel}
      </MotionProvider>
    );
  }
  // A closed panel stays until its motion has ended, or the closing could not be seen.
  return open || isMotionRunning ? panel({}) : null;
}

/** The width of the trigger at the moment of the opening. */
function useTriggerWidth(isOpen: boolean, triggerRef: AnchorRef | null | undefined) {
  const [width, setWidth] = useState<number>();
  // A layout effect measures and sets the state before the browser paints, so the panel isn't
  // shown at another width first. The last width is kept while the menu is closed; without a
  // trigger element it is undefined and sets no minimum.
  useLayoutEffect(() => {
    if (isOpen) setWidth(anchorElement(triggerRef)?.getBoundingClientRect().width);
  }, [isOpen, triggerRef]);
  return width;
}
