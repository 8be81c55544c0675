import { memo } from 'react';
import type { ThinkingItem } from '#chat-model/cowork/item-kinds.ts';
import { drawThinkingItem } from './thinking-kinds.tsx';

/** One thing that an agent did on the way to its answer. */
export const ThinkingItemView = memo(function ThinkingItemView({ item }: { item: ThinkingItem }) {
  return drawThinkingItem(item);
});
