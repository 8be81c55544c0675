/*
 * Draws a text as a row of pieces, with matches in mark elements and the rest in spans.
 * HighlightedText cuts the text with a finder first; TextPieces takes pieces that are already cut,
 * wherever their marks came from.
 */
import { type ChunkFinder, cutIntoPieces } from './find-words.ts';
import type { TextPiece } from './marked-text.ts';
import * as styles from './matches.css.ts';

export interface HighlightedTextProps {
  text: string;
  /** Finds the words that stand out. */
  find: ChunkFinder;
}

export function HighlightedText({ text, find }: HighlightedTextProps) {
  return <TextPieces pieces={cutIntoPieces(text, find)} />;
}

export interface TextPiecesProps {
  pieces: readonly TextPiece[];
  /**
   * Colors the matches only; left out, they inherit the color around them.
   */
  color?: 'inherit' | 'subtle' | 'standard';
}

export function TextPieces({ pieces, color }: TextPiecesProps) {
  return pieces.map(({ text, isMatch }, index) => {
    // The pieces of a text never change places.
    const key = `${index}`;
    return isMatch ? (
      <mark key={key} className={styles.match({ color })}>
        {text}
      </mark>
    ) : (
      <span key={key}>{text}</span>
    );
  });
}
