import type { ReactNode } from 'react';
import type { ThinkingItem } from '#chat-model/cowork/item-kinds.ts';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Image } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Review, Thought } from './glyphs.ts';
import * as styles from './item-card.css.ts';
import { AgentCallCard, CommandCard, FileChangeCard, ToolCallCard } from './item-cards.tsx';
import { UsageRow } from './usage-row.tsx';

type ItemOf<Type extends ThinkingItem['type']> = Extract<ThinkingItem, { type: Type }>;

interface ThinkingKind<Type extends ThinkingItem['type']> {
  /** Absent for items that nobody would miss. */
  draw?(item: ItemOf<Type>): ReactNode;
  /** Whether there is something to draw yet. Without it, there always is. */
  isReady?(item: ItemOf<Type>): boolean;
}

/** How each kind of what an agent does on the way to its answer looks. */
const thinkingKinds: { readonly [Type in ThinkingItem['type']]: ThinkingKind<Type> } = {
  reasoning: line(
    Thought,
    (item) => item.content.join('\n\n').trim() || item.summary.join('\n\n').trim(),
  ),
  commandExecution: { draw: (item) => <CommandCard item={item} /> },
  fileChange: { draw: (item) => <FileChangeCard item={item} /> },
  mcpToolCall: { draw: (item) => <ToolCallCard item={item} /> },
  collabAgentToolCall: { draw: (item) => <AgentCallCard item={item} /> },
  dynamicToolCall: {},
  webSearch: line(Search, (item) => item.query),
  imageView: line(Image, (item) => item.path),
  imageGeneration: line(Image, (item) => item.revisedPrompt ?? item.result),
  enteredReviewMode: line(Review, (item) => item.review),
  exitedReviewMode: line(Review, (item) => item.review),
  contextCompaction: {},
  plan_update_explanation: line(Review, (item) => item.text),
  coworkTokenUsage: { draw: (item) => <UsageRow item={item} /> },
};

/** For items of which there is nothing to show but a text. */
function line<Type extends ThinkingItem['type']>(
  icon: Glyph,
  textOf: (item: ItemOf<Type>) => string,
): ThinkingKind<Type> {
  return {
    isReady: (item) => textOf(item).trim() !== '',
    draw: (item) => (
      <div className={styles.line}>
        <UIIcon src={icon} width={14} height={14} className={styles.lineIcon} />
        {textOf(item)}
      </div>
    ),
  };
}

function kindOf<Type extends ThinkingItem['type']>({ type }: { type: Type }): ThinkingKind<Type> {
  return thinkingKinds[type];
}

export function drawThinkingItem(item: ThinkingItem): ReactNode {
  return kindOf(item).draw?.(item);
}

/** Whether an item has a row among what the agent did. */
export function isThinkingItemVisible(item: ThinkingItem): boolean {
  const { draw, isReady } = kindOf(item);
  return draw !== undefined && (isReady?.(item) ?? true);
}
