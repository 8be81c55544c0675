import type { DraftSelection } from '../markdown/read-selection.ts';

/** What the assistant can do with a part of a draft. */
export type SelectionActionType = 'rewrite' | 'make-longer' | 'make-shorter' | 'prompt';

export interface SelectionAction {
  type: SelectionActionType;
  selectedText: string;
  /** The same in markdown, with its place. */
  selection?: DraftSelection | undefined;
}

/** The part of the draft that the user's next message is about. */
export interface SelectionInputContext {
  type: 'selection';
  selectedText: string;
  selection?: DraftSelection | undefined;
}

/** Asks the assistant to change the selected part. */
export interface SelectionEditRequest {
  /** As the chat shows it. */
  text: string;
  /** What the assistant gets in its place. */
  rawPromptText: string;
  mustGenerateDraft: false;
  mustIncludeSourceContents: false;
  isTextSelectionMenuAction: true;
  actionContext: { type: 'compose_selection_edit'; selectedText: string };
  /** Only this part of the draft is to change. */
  selection?: DraftSelection | undefined;
}

const instructions = {
  'make-longer': 'Update the selected text in the draft below by making it longer',
  'make-shorter': 'Update the selected text in the draft below by making it shorter',
  rewrite: 'Update the selected text in the draft below by rewriting it to improve its writing',
} as const;

/** For the assistant, so never translated. */
export function getSelectionActionPrompt(type: string): string {
  if (!Object.hasOwn(instructions, type)) throw new Error(`Unknown selection action type: ${type}`);
  return instructions[type as keyof typeof instructions];
}
