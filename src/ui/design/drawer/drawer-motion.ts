/*
 * Turns a drawer's open flag into a slide of its transform and reports when the slide starts and
 * ends. The hook builds one motion for open and one for close, hands both to useMotion with the
 * name of the wanted one, and picks the owner's callback by the state that useMotion passes back.
 * What it returns tells the caller whether the drawer still has to be rendered.
 */
import { type RefObject, useMemo } from 'react';
import type { MotionDefinition, MotionStates } from '../motion/use-motion.ts';
import { useMotion } from '../motion/use-motion.ts';
import { motionTokens } from '../tokens/motion-tokens.ts';
import type { DrawerAlignment, DrawerEvents } from './drawer-types.ts';

/** Where a drawer waits outside its edge. */
const hiddenPlaces: Record<DrawerAlignment, string> = {
  left: 'translate(-100%, 0)',
  right: 'translate(100%, 0)',
  bottom: 'translate(0, 100%)',
};

/** From where the drawer is at this moment, so that one that turns back doesn't jump. */
export function slideOf(
  alignment: DrawerAlignment,
  isOpen: boolean,
  shouldAnimate: boolean,
): MotionDefinition {
  return {
    keyFrames: { transform: isOpen ? 'translate(0, 0)' : hiddenPlaces[alignment] },
    options: drawerTiming(isOpen, shouldAnimate),
  };
}

/**
 * Without animation the duration is 0 and the motion is still there, so opening and closing pass
 * through useMotion all the same.
 */
export function drawerTiming(isOpen: boolean, shouldAnimate: boolean): MotionDefinition['options'] {
  return {
    duration: shouldAnimate ? motionTokens.Duration.XFast : 0,
    ease: isOpen ? motionTokens.Easing.Enter : motionTokens.Easing.Exit,
  };
}

export interface DrawerMotionOptions extends DrawerEvents {
  elementRef: RefObject<HTMLElement | null>;
  alignment: DrawerAlignment;
  isOpen: boolean;
  shouldAnimate: boolean;
}

/** Slides a floating drawer in and out, and tells its owner. */
export function useDrawerMotion({
  elementRef,
  alignment,
  isOpen,
  shouldAnimate,
  onWillOpen,
  onDidOpen,
  onWillClose,
  onDidClose,
}: DrawerMotionOptions): { isShown: boolean } {
  const states = useMemo<MotionStates<'open' | 'close'>>(
    () => ({
      open: slideOf(alignment, true, shouldAnimate),
      close: slideOf(alignment, false, shouldAnimate),
    }),
    [alignment, shouldAnimate],
  );
  const { isMotionRunning } = useMotion({
    elementRef,
    states,
    currentState: isOpen ? 'open' : 'close',
    invokeCompleteOnInterrupt: true,
    onTransitionStart: ({ currentState }) =>
      (currentState === 'open' ? onWillOpen : onWillClose)?.(),
    onTransitionComplete: ({ currentState }) =>
      (currentState === 'open' ? onDidOpen : onDidClose)?.(),
  });
  // Stays true while a closing drawer slides out: isOpen is false by then, but the running motion
  // keeps the element rendered until it ends.
  return { isShown: isOpen || isMotionRunning };
}
