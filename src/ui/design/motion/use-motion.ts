import { type RefObject, useEffect, useLayoutEffect, useRef, useState } from 'react';
import { usePrefersReducedMotion } from '../theme/use-prefers-reduced-motion.ts';
import type { Easing } from '../tokens/motion-tokens.ts';
import { isMotionOn } from './motion-switch.ts';
import { playKeyframes } from './play-keyframes.ts';

export type KeyframeValue = string | number;

export interface MotionDefinition {
  /** Style property to its target, reached from where the element is, or to its values in order. */
  keyFrames: Readonly<Record<string, KeyframeValue | readonly KeyframeValue[]>>;
  /** Milliseconds. */
  options: { duration: number; ease: Easing; delay?: number };
}

export type MotionStates<State extends string | number> = {
  readonly [Key in State]?: MotionDefinition;
};

export interface MotionOptions<State extends string | number> {
  elementRef: RefObject<HTMLElement | null>;
  /**
   * The same object, or at least the same definitions, in every render: a new definition starts the
   * motion again.
   */
  states: MotionStates<State>;
  /** The state that the component is in now. */
  currentState: State;
  /** Whether users who prefer less motion see none. */
  shouldReduceMotion?: boolean;
  onTransitionStart?: ((event: { currentState: State }) => void) | undefined;
  /** Runs for the latest motion only, unless `invokeCompleteOnInterrupt`. */
  onTransitionComplete?: ((event: { currentState: State }) => void) | undefined;
  /** A motion that another one replaces reports its end first. */
  invokeCompleteOnInterrupt?: boolean;
}

interface RunningMotion {
  complete: () => void;
}

/**
 * Plays the motion of a state whenever the state changes. `isMotionRunning` is true from the very
 * render that asks for it, so that a component keeps its element until it has left.
 */
export function useMotion<State extends string | number>({
  elementRef,
  states,
  currentState,
  shouldReduceMotion = true,
  onTransitionStart,
  onTransitionComplete,
  invokeCompleteOnInterrupt = false,
}: MotionOptions<State>): { isMotionRunning: boolean } {
  const { hasReducedMotion } = usePrefersReducedMotion();
  const [isRunning, setIsRunning] = useState(false);
  const [startedState, setStartedState] = useState<State>();
  const startedDefinition = useRef<MotionDefinition>(undefined);
  const running = useRef<RunningMotion>(undefined);
  const onComplete = useRef(onTransitionComplete);
  const isReduced = shouldReduceMotion && hasReducedMotion;

  useLayoutEffect(() => {
    onComplete.current = onTransitionComplete;
  });

  useLayoutEffect(() => {
    const element = elementRef.current;
    const definition = states[currentState];
    if (!element || !definition || definition === startedDefinition.current) return;
    startedDefinition.current = definition;

    if (!isMotionOn()) {
      setStartedState(currentState);
      onTransitionStart?.({ currentState });
      onComplete.current?.({ currentState });
      return;
    }

    if (invokeCompleteOnInterrupt) running.current?.complete();
    const motion: RunningMotion = {
      complete() {
        if (running.current !== motion) return;
        running.current = undefined;
        setIsRunning(false);
        onComplete.current?.({ currentState });
      },
    };
    running.current = motion;
    setIsRunning(true);
    setStartedState(currentState);
    onTransitionStart?.({ currentState });
    playKeyframes(element, definition, isReduced).then(motion.complete, (error: unknown) => {
      motion.complete();
      // The element went away in the middle.
      if (error instanceof Error && error.name === 'InvalidStateError') return;
      console.warn('Error in tvm-components/useMotion:', error);
    });
  });

  useEffect(
    () => () => {
      // Nobody is left to report to. A component that comes back starts anew.
      running.current = undefined;
      startedDefinition.current = undefined;
    },
    [],
  );

  // Before the first motion there is nothing that could be on its way out.
  const isAboutToRun =
    startedState !== undefined && startedState !== currentState && currentState in states;
  return { isMotionRunning: isMotionOn() && (isRunning || isAboutToRun) };
}
