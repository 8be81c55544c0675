/*
 * Shows a notice while `open` is true and keeps it in the page until its closing motion has run.
 * The owner holds the open state: the timer only calls `onRequestClose`, and the notice goes when
 * the owner passes `open` as false. That switches the motion from `open` to `close`, and once it
 * has stopped the component renders nothing. The parts for the content hang on the component as
 * properties.
 */
import { type ComponentPropsWithoutRef, type ReactNode, useEffect, useRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { type MotionStates, useMotion } from '../motion/use-motion.ts';
import { useTheme } from '../theme/use-theme.ts';
import { motionTokens } from '../tokens/motion-tokens.ts';
import * as styles from './snackbar.css.ts';
import {
  SnackbarAccessory,
  SnackbarActions,
  SnackbarContent,
  SnackbarMessage,
  SnackbarProgressBar,
  SnackbarTone,
} from './snackbar-parts.tsx';
import { SnackbarPosition } from './snackbar-position.tsx';

export interface SnackbarProps
  extends Omit<ComponentPropsWithoutRef<'div'>, 'children' | 'onTransitionStart'> {
  open: boolean;
  /** The time is over. The snackbar never closes by itself. Another function begins the time anew. */
  onRequestClose?: (() => void) | undefined;
  /** Milliseconds until it asks to be closed; 0 or less means never. */
  timeout?: number | undefined;
  /** The layout for content that is built from the parts. */
  preferComposition?: boolean;
  onTransitionStart?: (event: { isOpen: boolean }) => void;
  onTransitionComplete?: (event: { isOpen: boolean }) => void;
  children?: ReactNode;
}

/** A short notice. */
export function Snackbar({
  open,
  onRequestClose,
  timeout = 8000,
  preferComposition = false,
  onTransitionStart,
  onTransitionComplete,
  className,
  style,
  children,
  ...others
}: SnackbarProps) {
  const elementRef = useRef<HTMLDivElement>(null);
  const { getInverseProps } = useTheme();

  useEffect(() => {
    // The cleanup also runs when `open` turns false or the component goes, so a notice closed
    // early makes no late call. A change of `timeout` starts from zero: 3000 set after two seconds
    // means three more, not one.
    if (!open || !onRequestClose || timeout <= 0) return;
    const timer = setTimeout(onRequestClose, timeout);
    return () => clearTimeout(timer);
  }, [open, timeout, onRequestClose]);

  const { isMotionRunning } = useMotion({
    elementRef,
    states,
    currentState: open ? 'open' : 'close',
    onTransitionStart: ({ currentState }) =>
      onTransitionStart?.({ isOpen: currentState === 'open' }),
    onTransitionComplete: ({ currentState }) =>
      onTransitionComplete?.({ isOpen: currentState === 'open' }),
  });

  // Has to stand below the hooks, which React needs in the same order at each render. During the
  // fade `open` is already false, and only the running motion keeps the element.
  if (!open && !isMotionRunning) return null;
  return (
    <div
      role="alert"
      {...others}
      {...getInverseProps({ style })}
      ref={elementRef}
      className={joinClasses(
        className,
        'tvm-Snackbar',
        styles.snackbar({ preferComposition }),
        getInverseProps().className,
        preferComposition && 'tvm-Snackbar--preferComposition',
      )}
    >
      {children}
    </div>
  );
}
Snackbar.displayName = 'Snackbar';
Snackbar.Position = SnackbarPosition;
Snackbar.Content = SnackbarContent;
Snackbar.Message = SnackbarMessage;
Snackbar.Actions = SnackbarActions;
Snackbar.Accessory = SnackbarAccessory;
Snackbar.ProgressBar = SnackbarProgressBar;
Snackbar.Tone = SnackbarTone;

const { Duration, Easing } = motionTokens;

/**
 * May stand below the component, since it is read at render, when the module has been evaluated.
 */
const states: MotionStates<'open' | 'close'> = {
  open: {
    keyFrames: { transform: ['translate(0, 10px)', 'translate(0, 0)'], opacity: [0, 1] },
    options: { duration: Duration.Fast, ease: Easing.Enter },
  },
  close: {
    keyFrames: { opacity: [1, 0] },
    options: { duration: Duration.Fast, ease: Easing.Exit },
  },
};
