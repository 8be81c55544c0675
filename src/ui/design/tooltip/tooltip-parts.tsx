import type { ComponentPropsWithRef } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Text, type TextProps } from '../text/text.tsx';
import { Title, type TitleProps } from '../text/title.tsx';
import * as styles from './tooltip-parts.css.ts';

/** The heading of a rich bubble. */
export function TooltipTitle(props: TitleProps) {
  return <Title tagName="div" color="inherit" size="medium" {...props} />;
}
TooltipTitle.displayName = 'Tooltip.Title';

export interface TooltipTextProps extends TextProps<'p'> {
  /** Room above and below. */
  withMargin?: boolean;
}

export function TooltipText({ withMargin = true, className, ...others }: TooltipTextProps) {
  return (
    <Text
      tagName="p"
      color="inherit"
      size="medium"
      {...others}
      className={joinClasses(withMargin ? styles.textWithMargin : styles.text, className)}
    />
  );
}
TooltipText.displayName = 'Tooltip.Text';

/** A quiet text that pushes what follows to the end of its line. */
export function TooltipSubtext({ className, ...others }: TextProps) {
  return <Text color="subtle" {...others} className={joinClasses(styles.subtext, className)} />;
}
TooltipSubtext.displayName = 'Tooltip.Subtext';

/** The buttons of a rich bubble. */
export function TooltipActions({ className, ...others }: ComponentPropsWithRef<'div'>) {
  return <div {...others} className={joinClasses(styles.actions, className)} />;
}
TooltipActions.displayName = 'Tooltip.Actions';
