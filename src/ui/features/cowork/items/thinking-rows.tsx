import { shallowEqual } from 'fast-equals';
import { memo, useRef } from 'react';
import type { ThinkingItem } from '#chat-model/cowork/item-kinds.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { useFollowEnd } from '#ui/thread/scrolling/use-follow-end.ts';

import { ThinkingItemView } from './thinking-item-view.tsx';
import * as styles from './thinking-rows.css.ts';

/** An agent may do thousands of things: a new one draws only the rows around it. */
const pieceLength = 32;

export interface ThinkingRowsProps {
  items: readonly ThinkingItem[];
  /** The agent is at work, and the end of the list stays in view. */
  isGrowing: boolean;
}

/** What an agent did, one below the other. */
export function ThinkingRows({ items, isGrowing }: ThinkingRowsProps) {
  const scrollerRef = useRef<HTMLDivElement>(null);
  const contentRef = useRef<HTMLDivElement>(null);
  useFollowEnd(scrollerRef, contentRef);
  const pieces = Array.from({ length: Math.ceil(items.length / pieceLength) }, (_, place) =>
    items.slice(place * pieceLength, (place + 1) * pieceLength),
  );
  return (
    // The line above says how far it is.
    <div ref={scrollerRef} aria-live="off" className={styles.scroller}>
      <div ref={isGrowing ? contentRef : null}>
        {pieces.map((piece) => (
          <Piece key={piece[0]?.id} items={piece} />
        ))}
      </div>
    </div>
  );
}

const Piece = memo(
  function Piece({ items }: { items: readonly ThinkingItem[] }) {
    return (
      <div className={styles.piece} style={inlineVars({ [styles.rowCount]: String(items.length) })}>
        {items.map((item) => (
          <ThinkingItemView key={item.id} item={item} />
        ))}
      </div>
    );
  },
  (before, after) => shallowEqual(before.items, after.items),
);
