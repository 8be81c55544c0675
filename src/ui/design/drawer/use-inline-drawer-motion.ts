import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { isMotionOn } from '../motion/motion-switch.ts';
import { playKeyframes } from '../motion/play-keyframes.ts';
import { drawerTiming, slideOf } from './drawer-motion.ts';
import type { DrawerAlignment, DrawerEvents } from './drawer-types.ts';

export interface InlineDrawerMotionOptions extends DrawerEvents {
  drawerRef: RefObject<HTMLElement | null>;
  /** What makes room for the drawer. */
  bodyRef: RefObject<HTMLElement | null>;
  alignment: DrawerAlignment;
  /** Pixels that the drawer takes, as last measured. */
  dimension: number;
  isOpen: boolean;
  shouldAnimate: boolean;
}

/** Slides an inline drawer in and out while the body of its frame moves aside and back. */
export function useInlineDrawerMotion({
  drawerRef,
  bodyRef,
  alignment,
  dimension,
  isOpen,
  shouldAnimate,
  ...events
}: InlineDrawerMotionOptions): { isShown: boolean } {
  const [startedOpen, setStartedOpen] = useState(false);
  const [isRunning, setIsRunning] = useState(false);
  const latestRun = useRef(0);
  const latestEvents = useRef<DrawerEvents>(events);
  useLayoutEffect(() => {
    latestEvents.current = events;
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another state starts a motion
  useLayoutEffect(() => {
    const drawer = drawerRef.current;
    const body = bodyRef.current;
    if (isOpen === startedOpen || !drawer || !body) return;
    const run = ++latestRun.current;
    const size = alignment === 'bottom' ? drawer.offsetHeight : drawer.offsetWidth;
    const room = roomFor(alignment, isOpen ? size : 0);

    function complete() {
      if (run !== latestRun.current) return;
      // As lengths of the style sheet, which follow the frame when it changes its size.
      if (body) Object.assign(body.style, room);
      setIsRunning(false);
      const { onDidOpen, onDidClose } = latestEvents.current;
      (isOpen ? onDidOpen : onDidClose)?.();
    }

    setStartedOpen(isOpen);
    const { onWillOpen, onWillClose } = latestEvents.current;
    (isOpen ? onWillOpen : onWillClose)?.();
    if (!isMotionOn()) {
      complete();
      return;
    }
    setIsRunning(true);
    const isInstant = !shouldAnimate;
    Promise.all([
      playKeyframes(drawer, slideOf(alignment, isOpen, shouldAnimate), isInstant),
      playKeyframes(
        body,
        { keyFrames: room, options: drawerTiming(isOpen, shouldAnimate) },
        isInstant,
      ),
    ]).then(complete, complete);
  }, [isOpen]);

  // The body follows a drawer that changes its size or its edge while it is open.
  useLayoutEffect(() => {
    const body = bodyRef.current;
    if (!body || !isOpen || isRunning || dimension < 0) return;
    Object.assign(body.style, roomFor(alignment, dimension));
  }, [bodyRef, alignment, dimension, isOpen, isRunning]);

  useEffect(() => {
    const body = bodyRef.current;
    return () => {
      // Nobody is left to report to, and the body has all the room again.
      latestRun.current += 1;
      if (!body?.isConnected) return;
      const room = roomFor('left', 0);
      void playKeyframes(body, { keyFrames: room, options: drawerTiming(false, false) }, true);
    };
  }, [bodyRef]);

  return { isShown: isOpen || startedOpen || isRunning };
}

/** The styles that leave so many pixels to a drawer. */
function roomFor(alignment: DrawerAlignment, size: number) {
  const at = (edge: DrawerAlignment) => (alignment === edge ? `${size}px` : '0px');
  return {
    marginLeft: at('left'),
    marginRight: at('right'),
    marginBottom: at('bottom'),
    height: alignment === 'bottom' && size > 0 ? `calc(100% - ${size}px)` : '100%',
  };
}
