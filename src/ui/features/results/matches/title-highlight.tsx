/*
 * Draws the title of a row with the given words marked. Only a string can be cut at its matches:
 * other nodes, and titles with highlighting turned off, go into a bare span without the label's
 * text style.
 */
import { type ReactNode, useMemo } from 'react';
import { Text } from '#ui/design/text/text.tsx';
import { findTexts } from './find-words.ts';
import { HighlightedText } from './highlighted-text.tsx';

export interface TitleHighlightProps {
  title?: ReactNode;
  disableHighlighting?: boolean;
  /** These stand out wherever they are, also within words. */
  highlightWords?: readonly string[];
  fontSize?: 'medium' | 'large';
}

/** The title of a row in the typeahead. */
export function TitleHighlight({
  title = '',
  disableHighlighting = false,
  highlightWords = noWords,
  fontSize = 'medium',
}: TitleHighlightProps) {
  // Stands before the early return because hooks must run in the same order at each drawing.
  const find = useMemo(() => findTexts(highlightWords), [highlightWords]);
  if (disableHighlighting || typeof title !== 'string') return <span>{title}</span>;
  return (
    <Text variant="label" size={fontSize}>
      <HighlightedText text={title} find={find} />
    </Text>
  );
}

/**
 * One shared array keeps the memo valid; a new default at each drawing would rebuild the finder.
 */
const noWords: readonly string[] = [];
