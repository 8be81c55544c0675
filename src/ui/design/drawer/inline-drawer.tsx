/*
 * Renders a drawer inside an InlineDrawerFrame and keeps that frame informed about it. A
 * ResizeObserver measures the drawer, the size goes into state, and from there both to the motion
 * hook, which gets the body's ref too, and to the frame's record. The element stays rendered until
 * the motion hook says that it's no longer shown.
 */
import { useContext, useLayoutEffect, useRef, useState } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { isMotionOn } from '../motion/motion-switch.ts';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import * as styles from './drawer.css.ts';
import { type DrawerProps, drawerClasses } from './drawer-types.ts';
import { InlineDrawerFrameContext } from './inline-drawer-registry.ts';
import { useInlineDrawerMotion } from './use-inline-drawer-motion.ts';

/** A drawer that is a part of the page: the body of its frame moves aside for it. */
export function InlineDrawer({
  alignment,
  isOpen,
  shouldAnimate = true,
  width,
  height,
  onWillOpen,
  onDidOpen,
  onWillClose,
  onDidClose,
  className,
  style,
  ...others
}: DrawerProps) {
  const frame = useContext(InlineDrawerFrameContext);
  if (!frame) {
    throw new Error(
      'tvm-components - Invariant: InlineDrawer has to stand in an InlineDrawerFrame',
    );
  }
  const { dispatch, bodyRef } = frame;
  const drawerRef = useRef<HTMLDivElement>(null);
  const [dimension, setDimension] = useState(-1);
  const { hasReducedMotion } = usePrefersReducedMotion();
  const isAnimated = shouldAnimate && !hasReducedMotion;
  const isHorizontal = alignment !== 'bottom';

  const { isShown } = useInlineDrawerMotion({
    drawerRef,
    bodyRef,
    alignment,
    dimension,
    isOpen,
    shouldAnimate: isAnimated,
    onWillOpen,
    onDidOpen,
    onWillClose,
    onDidClose,
  });

  const record = { alignment, dimension, shouldAnimate: isAnimated, isOpen };
  const firstRecord = useRef(record);
  // Has to stand before the update effect, as effects run in order and the frame must take in the
  // drawer first. The first record sits in a ref, so later changes run only the update and don't
  // unregister and register again.
  useLayoutEffect(() => {
    dispatch({ type: 'register', drawer: firstRecord.current });
    return () => dispatch({ type: 'unregister' });
  }, [dispatch]);
  useLayoutEffect(() => {
    dispatch({
      type: 'update',
      drawer: { alignment, dimension, shouldAnimate: isAnimated, isOpen },
    });
  }, [dispatch, alignment, dimension, isAnimated, isOpen]);

  useLayoutEffect(() => {
    const drawer = drawerRef.current;
    if (!isShown || !drawer) return;
    // An observer reports once on starting and then on changes of size, so dimension leaves -1
    // soon after the drawer appears. offsetWidth counts the border but ignores the transform of
    // the slide.
    const observer = new ResizeObserver(() => {
      setDimension(isHorizontal ? drawer.offsetWidth : drawer.offsetHeight);
    });
    observer.observe(drawer);
    return () => observer.disconnect();
  }, [isShown, isHorizontal]);

  // Comes after the hooks, since React needs the same ones on each render. A closed drawer has no
  // element but stays registered.
  if (!isShown) return null;
  return (
    <div
      {...others}
      ref={drawerRef}
      className={joinClasses(
        'tvm-InlineDrawer',
        drawerClasses({ alignment, shouldAnimate: isAnimated }),
        styles.inlineDrawer({ alignment }),
        isMotionOn() && styles.startingPlace({ alignment }),
        className,
      )}
      style={{
        ...style,
        ...(isHorizontal ? { inlineSize: width } : { blockSize: height }),
      }}
    />
  );
}
InlineDrawer.displayName = 'Drawer.InlineDrawer';
