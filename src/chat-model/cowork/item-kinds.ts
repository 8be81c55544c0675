import type { CoworkItem } from './session-state.ts';

/**
 * What an item is to those who follow a session:
 * - "message": stands in the log by itself.
 * - "step": something that the agent did on the way there, for the step of its plan that is under way.
 * - "thought": belongs to that step as well, but is nothing done.
 * - "remark": what we or the agent note beside it.
 */
type ItemPart = 'message' | 'step' | 'thought' | 'remark';

/** A new kind of items doesn't compile before it stands here, and then where it is drawn. */
const itemKinds = {
  userMessage: 'message',
  agentMessage: 'message',
  plan: 'message',
  plan_completed: 'message',
  restrictedApiDeniedNotice: 'message',
  commandExecution: 'step',
  fileChange: 'step',
  mcpToolCall: 'step',
  collabAgentToolCall: 'step',
  webSearch: 'step',
  imageView: 'step',
  imageGeneration: 'step',
  reasoning: 'thought',
  dynamicToolCall: 'thought',
  enteredReviewMode: 'remark',
  exitedReviewMode: 'remark',
  contextCompaction: 'remark',
  plan_update_explanation: 'remark',
  coworkTokenUsage: 'remark',
} as const satisfies { readonly [Type in CoworkItem['type']]: ItemPart };

type TypeOf<Part extends ItemPart> = {
  [Type in CoworkItem['type']]: (typeof itemKinds)[Type] extends Part ? Type : never;
}[CoworkItem['type']];

/** Stands in the log by itself. */
export type MessageItem = Extract<CoworkItem, { type: TypeOf<'message'> }>;

/** What an agent did between two messages. */
export type ThinkingItem = Exclude<CoworkItem, MessageItem>;

export function isThinkingItem(item: CoworkItem): item is ThinkingItem {
  return itemKinds[item.type] !== 'message';
}

export function isStep({ type }: CoworkItem): boolean {
  return itemKinds[type] === 'step';
}

/** Whether an item belongs to the step of the plan that is under way when it appears. */
export function isPlanWork(item: CoworkItem): boolean {
  return isStep(item) || itemKinds[item.type] === 'thought';
}
