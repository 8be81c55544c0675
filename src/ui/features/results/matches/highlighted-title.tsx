import { useMemo, useRef } from 'react';
import { useIsCutOff } from '#ui/design/element/use-is-cut-off.ts';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { findQueryWords } from './find-words.ts';
import { HighlightedText } from './highlighted-text.tsx';
import * as styles from './matches.css.ts';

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
  const find = useMemo(() => findQueryWords(query), [query]);
  return (
    <Tooltip
      title={title}
      // It only repeats what is read out anyway.
      ariaDescription=""
      placement="bottom-start"
      openHoverDelay={100}
      isDisabled={!isCutOff}
    >
      <Text
        ref={ref}
        variant="label"
        size={textSize}
        className={styles.title}
        data-is-cut-off={isCutOff}
      >
        <HighlightedText text={title} find={find} />
      </Text>
    </Tooltip>
  );
}
