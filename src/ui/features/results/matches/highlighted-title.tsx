/*
 * Draws a title on one line, marks the query's words and offers the whole title in a tooltip when
 * it doesn't fit. One ref serves both to measure the line and to place the tooltip. The result of
 * measuring turns the tooltip on and sets the attribute by which the stylesheet fades the end.
 */
import { useMemo, useRef } from 'react';
import { useIsCutOff } from '#ui/design/element/use-is-cut-off.ts';
import { Text } from '#ui/design/text/text.tsx';
import { makeWordChunkFinder } from './find-words.ts';
import { HighlightedText } from './highlighted-text.tsx';
import * as styles from './matches.css.ts';
import { useCutOffTip } from './use-cut-off-tip.tsx';

export interface HighlightedTitleProps {
  title?: string | undefined;
  query?: string | undefined;
  textSize?: 'small' | 'medium' | 'large';
}

/** A title on one line in which the query's words stand out. Cut off, it has a tooltip. */
export function HighlightedTitle({
  title = '',
  query = '',
  textSize = 'medium',
}: HighlightedTitleProps) {
  const ref = useRef<HTMLSpanElement>(null);
  const isCutOff = useIsCutOff(ref);
  // Making a finder splits the query and may compile a pattern, so it is kept until the query
  // changes.
  const find = useMemo(() => makeWordChunkFinder(query), [query]);
  const { triggerProps, tip } = useCutOffTip({
    triggerRef: ref,
    title,
    isNeeded: isCutOff,
    openHoverDelay: 100,
    placement: 'bottom-start',
  });
  return (
    <>
      <Text
        {...triggerProps}
        ref={ref}
        variant="label"
        size={textSize}
        className={styles.title}
        data-is-cut-off={isCutOff}
      >
        <HighlightedText text={title} find={find} />
      </Text>
      {tip}
    </>
  );
}
