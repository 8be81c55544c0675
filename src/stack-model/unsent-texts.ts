import type { Stack, StackDataUpdate } from '#api/records/stack.ts';
import { type SectionEdit, withSectionEdit } from './sections.ts';
import { withStackData } from './stack-data-updates.ts';

/** What the user has written into a stack itself or into one of its sections. */
export interface StackText {
  updates?: readonly StackDataUpdate[];
  section?: SectionEdit;
  /** Makes the section. Its id is ours until the cloud has given it another. */
  isNewSection?: boolean;
}

/** The stack as the user has left it, with texts that the cloud doesn't have yet, the oldest first. */
export function withStackTexts(stack: Stack, texts: readonly StackText[]): Stack {
  let changed = stack;
  for (const { updates, section, isNewSection = false } of texts) {
    if (updates) changed = withStackData(changed, updates);
    if (section) changed = withSectionEdit(changed, section, isNewSection);
  }
  return changed;
}
