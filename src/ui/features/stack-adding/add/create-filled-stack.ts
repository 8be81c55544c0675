import type { Stack } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import type { NewStack } from '#services/stacks/contract.ts';
import { defaultSectionData } from '#stack-model/sections.ts';
import type { NewStackLink } from '#stack-model/stack-edits.ts';
import { newTemporaryId, temporaryShareIdOf } from '#stack-model/temporary-ids.ts';
import type { AdditionOutcome } from './add-to-stack.ts';
import { appendToStack } from './append-to-stack.ts';

export interface FilledStack extends AdditionOutcome {
  stack: Stack;
}

/**
 * Makes a stack of links. They get there also when the application ends while the cloud makes the stack. Fails
 * when there is none in the end; of links that are missing in it the user is told.
 */
export async function createFilledStack(request: {
  newStack: NewStack;
  links: readonly NewStackLink[];
  useV2: boolean;
  /** A temporary one, for who has to know the stack before it is made. */
  namespaceId?: string;
  onCreated?: () => void;
}): Promise<FilledStack> {
  const { newStack, links, useV2, namespaceId = newTemporaryId(), onCreated } = request;
  const creating = getp('stacks').createStack(newStack, namespaceId);
  // Its failure is heard of below: the notice of that comes last.
  creating.then(onCreated, () => {});
  const waiting = {
    namespace_id: namespaceId,
    sharing_id: temporaryShareIdOf(namespaceId),
    stack_data: { section_data: defaultSectionData() },
  };
  const outcome = await appendToStack({ stack: waiting, useV2, links });
  return { ...outcome, stack: await creating };
}
