/*
 * Draws the pieces from which a snackbar is put together, as thin wrappers that hold no state.
 * Except for the tone, each passes its props on and joins three classes: a fixed `tvm-` name, the
 * style from `snackbar.css.ts` and the caller's own. `className` stands after the spread props, so
 * a caller adds to the styling and can't replace it. Order and nesting are up to whoever composes
 * the pieces.
 */
import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { CircleCheck, CircleX } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { Text, type TextProps } from '../text/text.tsx';
import * as styles from './snackbar.css.ts';

type BlockProps = ComponentPropsWithRef<'div'>;

/** Message and actions. */
export function SnackbarContent({ className, ...others }: BlockProps) {
  return (
    <div {...others} className={joinClasses('tvm-Snackbar-content', styles.content, className)} />
  );
}
SnackbarContent.displayName = 'Snackbar.Content';

/**
 * `size` stands before the spread, so a caller may choose another; `color` stands after it and
 * remains inherited, which lets the text follow the colour of what surrounds it.
 */
export function SnackbarMessage({ className, ...others }: TextProps) {
  return (
    <Text
      size="small"
      {...others}
      color="inherit"
      className={joinClasses('tvm-Snackbar-message', styles.message, className)}
    />
  );
}
SnackbarMessage.displayName = 'Snackbar.Message';

export function SnackbarActions({ className, ...others }: BlockProps) {
  return (
    <div {...others} className={joinClasses('tvm-Snackbar-actions', styles.actions, className)} />
  );
}
SnackbarActions.displayName = 'Snackbar.Actions';

/** An icon or a spinner before the message. */
export function SnackbarAccessory({ className, ...others }: BlockProps) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-Snackbar-accessory', styles.accessory, className)}
    />
  );
}
SnackbarAccessory.displayName = 'Snackbar.Accessory';

/** Holds a progress bar along the lower edge. */
export function SnackbarProgressBar({ className, ...others }: BlockProps) {
  return (
    <div
      {...others}
      className={joinClasses('tvm-Snackbar-progress-bar', styles.progressBar, className)}
    />
  );
}
SnackbarProgressBar.displayName = 'Snackbar.ProgressBar';

/** A coloured mark at the start that says how it went. */
export function SnackbarTone({ tone }: { tone: 'success' | 'alert' }) {
  // The icon is mere decoration to a screen reader, so the message has to say how it went.
  return (
    <div className={joinClasses('tvm-Snackbar-tone', styles.tone({ tone }))}>
      <UIIcon src={tone === 'success' ? CircleCheck : CircleX} size="medium" role="presentation" />
    </div>
  );
}
