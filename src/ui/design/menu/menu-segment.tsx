/*
 * Puts rows together in a block, with an optional label above them. Only a labelled segment
 * becomes a group for assistive technology, named by the element that holds the label.
 */
import { type ComponentPropsWithRef, type ReactNode, useId } from 'react';
import { joinClasses } from '../element/join-classes.ts';
import { Text } from '../text/text.tsx';
import * as styles from './menu.css.ts';

/**
 * Props given by the caller are spread after the group's `role` and `aria-labelledby`, and so can
 * replace them.
 */
export interface MenuSegmentProps extends ComponentPropsWithRef<'div'> {
  /** A text above the rows. */
  withLabel?: ReactNode;
  _withoutPadding?: boolean;
}

/** A group of rows. */
export function MenuSegment({
  withLabel,
  _withoutPadding: withoutPadding = false,
  className,
  children,
  ...others
}: MenuSegmentProps) {
  // Unique for each segment, so several labelled ones on a page don't share an id.
  const labelId = useId();
  return (
    <div
      {...(withLabel ? { role: 'group', 'aria-labelledby': labelId } : undefined)}
      {...others}
      className={joinClasses(
        'tvm-Menu-segment',
        withoutPadding && 'tvm-Menu-segment--withoutPadding',
        styles.segment({ withoutPadding }),
        className,
      )}
    >
      {withLabel && (
        <div id={labelId} className={joinClasses('tvm-Menu-segment-label', styles.segmentLabel)}>
          <Text size="small" color="subtle" isBold>
            {withLabel}
          </Text>
        </div>
      )}
      {children}
    </div>
  );
}
MenuSegment.displayName = 'Menu.Segment';
