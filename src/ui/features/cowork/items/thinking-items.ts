/*
 * Sorts out which items have a row and what text the simple ones show. The table of icons also
 * decides what counts as simple: isSimpleItem looks up the type there, and isThinkingItemVisible
 * then asks simpleItemText whether there is anything to read.
 */
import type { CoworkItem } from '#chat-model/cowork/session-state.ts';
import { Search } from '#ui/design/icons/component-glyphs.ts';
import type { Glyph } from '#ui/design/icons/glyph.tsx';
import { Image } from '#ui/design/icons/glyphs.ts';
import { Review, Thought } from './glyphs.ts';

/** Items of which there is nothing to show but a text. */
export type SimpleItem = Extract<
  CoworkItem,
  {
    type:
      | 'reasoning'
      | 'webSearch'
      | 'imageView'
      | 'imageGeneration'
      | 'enteredReviewMode'
      | 'exitedReviewMode'
      | 'contextCompaction'
      | 'plan_update_explanation';
  }
>;

export const simpleItemIcons: Readonly<Record<SimpleItem['type'], Glyph>> = {
  reasoning: Thought,
  webSearch: Search,
  imageView: Image,
  imageGeneration: Image,
  enteredReviewMode: Review,
  exitedReviewMode: Review,
  contextCompaction: Thought,
  plan_update_explanation: Review,
};

/** May be empty, also only for now. */
export function simpleItemText(item: SimpleItem): string {
  switch (item.type) {
    case 'reasoning':
      // The content wins over the summary. It is trimmed before the choice, so content of nothing
      // but blanks gives way: [' '] with the summary ['Look', 'Check'] gives the two words with an
      // empty line between.
      return item.content.join('\n\n').trim() || item.summary.join('\n\n').trim();
    case 'webSearch':
      return item.query;
    case 'imageView':
      return item.path;
    case 'imageGeneration':
      // Only null or undefined falls back to the result. An empty prompt stays empty, and the item
      // has no row.
      return item.revisedPrompt ?? item.result;
    case 'enteredReviewMode':
    case 'exitedReviewMode':
      return item.review;
    case 'contextCompaction':
      // Always empty, so a compaction has an icon but no row.
      return '';
    case 'plan_update_explanation':
      return item.text;
  }
}

export function isSimpleItem(item: CoworkItem): item is SimpleItem {
  // Looks at own keys only, so a type named like something inherited, such as "toString", doesn't
  // pass.
  return Object.hasOwn(simpleItemIcons, item.type);
}

/** Whether an item has a row among what the agent did. */
export function isThinkingItemVisible(item: CoworkItem): boolean {
  if (isSimpleItem(item)) return simpleItemText(item).trim() !== '';
  switch (item.type) {
    case 'commandExecution':
    case 'fileChange':
    case 'mcpToolCall':
    case 'collabAgentToolCall':
    case 'coworkTokenUsage':
      return true;
    default:
      return false;
  }
}
