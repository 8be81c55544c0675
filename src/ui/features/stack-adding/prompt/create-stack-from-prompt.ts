import type { Stack } from '#api/records/stack.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { requireNonEmpty } from '#runtime/present-values.ts';
import type { NewStackLink, StackTarget } from '#stack-model/stack-edits.ts';
import { callAssistantForJson } from '#ui/page/assistant/call-assistant-for-json.ts';
import { appendToStack } from '../add/append-to-stack.ts';
import { createFilledStack, type FilledStack } from '../add/create-filled-stack.ts';
import { toWebLink } from '../links/web-link.ts';

const log = tagged('useStackCreationFromPrompt');

/** What the user wants, and an empty stack that they have made for it, if any. */
export interface StackPrompt {
  prompt: string;
  into?: StackTarget | undefined;
  /** The share id of that stack, as soon as it has one. */
  shareId?: string | undefined;
  /** The user has described that stack themselves. */
  hasDescription?: boolean | undefined;
}

/** Asking the assistant, making the stack, filling it. */
export type CreationStep = 1 | 2 | 3;

const agent = 'stack-from-prompt';

/** Below the user's words, for the assistant. */
const instructions = `Return only valid JSON that matches this format exactly. Add no other keys, no markdown and no explanation around it.
[{"name":"name","description":"documents summary","documents":[{"url":"url of the document","name":"name of the document"}]}]`;

/**
 * Has the assistant propose a stack for what the user wants, and makes it. Fails when there is no stack
 * in the end; of links that are missing in it the user is told.
 */
export async function createStackFromPrompt(
  request: StackPrompt & {
    /** Joins the lines of the log that belong to this creation. */
    requestId: string;
    useV2: boolean;
    onStep: (step: CreationStep) => void;
  },
): Promise<Stack> {
  const { requestId, prompt, into, hasDescription, useV2, onStep } = request;
  const note = (message: string) => log.infoRemoteNoPii(message, { requestId });
  onStep(1);
  note('Step 1: Calling auto stack agent for suggestions');
  const answer = await callAssistantForJson({
    promptId: agent,
    agentIds: [agent],
    source: agent,
    prompt: `${prompt}\n\n${instructions}`,
  });
  const proposal = readProposal(answer);
  if (!proposal) throw new Error('No suggestions found from prompt');
  note('Step 1 completed: Received suggestions from auto stack agent');

  onStep(2);
  note('Step 2: Creating stack');
  const { name = prompt, description = '', links } = proposal;
  const onFilling = () => {
    note('Step 2 completed: Stack created');
    onStep(3);
    note('Step 3: Adding items to stack');
  };
  const { stack, itemsAdded, totalCount } = into
    ? await fillStack({ into, hasDescription, description, links, useV2, onFilling })
    : await createFilledStack({
        newStack: { name, description },
        links,
        useV2,
        onCreated: onFilling,
      });
  requireNonEmpty(stack.sharing_id, 'sharing_id of the new stack');
  note(`Step 3 completed: Added ${itemsAdded} of ${totalCount} items to stack`);
  return stack;
}

/** The user has made it already. */
async function fillStack(request: {
  into: StackTarget;
  hasDescription: boolean | undefined;
  description: string;
  links: readonly NewStackLink[];
  useV2: boolean;
  onFilling: () => void;
}): Promise<FilledStack> {
  const { into, hasDescription, description, links, useV2, onFilling } = request;
  const stack =
    (hasDescription && (await findStack(into))) || (await describeStack(into, description));
  requireNonEmpty(stack.namespace_id, 'namespace_id of the new stack');
  onFilling();
  return { stack, ...(await appendToStack({ stack, useV2, links })) };
}

/** The user has named it. */
async function describeStack(target: StackTarget, description: string): Promise<Stack> {
  const field = { '.tag': 'description_update', description_update: description };
  return (await getp('stacks').updateStackData(target, [{ field }])).stack;
}

async function findStack({ id }: StackTarget): Promise<Stack | undefined> {
  return (await getp('stacks').getStacks()).find(({ namespace_id }) => namespace_id === id);
}

interface Proposal {
  name?: string;
  description?: string;
  links: NewStackLink[];
}

/** What the assistant says may be anything: only the first proposal counts, and only web pages in it. */
export function readProposal(answer: unknown): Proposal | undefined {
  const first: unknown = Array.isArray(answer) ? answer[0] : undefined;
  if (!isRecord(first)) return undefined;
  const { name, description, documents } = first;
  const links = (Array.isArray(documents) ? documents : []).flatMap((document: unknown) => {
    if (!isRecord(document) || typeof document.url !== 'string') return [];
    const { url, name: title } = document;
    if (!toWebLink(url)) return [];
    return { url, metadata_title: typeof title === 'string' && title ? title : url };
  });
  return {
    ...(typeof name === 'string' && name.trim() && { name }),
    ...(typeof description === 'string' && { description }),
    // The same document may have been found twice.
    links: [...new Map(links.map((link) => [link.url, link])).values()],
  };
}
