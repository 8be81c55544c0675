import type { Stack } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { isTemporaryId, temporaryShareIdOf } from '#stack-model/temporary-ids.ts';
import {
  forgetStackOfSource,
  recallStackOfSource,
  rememberStackOfSource,
} from '#ui/features/stacks/entry.ts';
import { type BriefTeammate, teammateKeyOf } from './teammates.ts';

/** Names somebody's documents as what a stack was made of. */
const sourceOf = (teammate: BriefTeammate) =>
  `teammate-stack ${encodeURIComponent(teammateKeyOf(teammate, 0))} `;

/** Has it on the disk before the stack is made: whoever tries again after a crash would have two. */
export async function rememberStackOf(teammate: BriefTeammate, stackId: string): Promise<void> {
  await forgetStackOf(teammate);
  await rememberStackOfSource(sourceOf(teammate), [stackId], documentsOf(teammate));
}

export function forgetStackOf(teammate: BriefTeammate): Promise<void> {
  return forgetStackOfSource(sourceOf(teammate));
}

/** Undefined once the stack is gone, and when the brief tells of other documents than are in it. */
export async function findStackOf(teammate: BriefTeammate): Promise<Stack | undefined> {
  const stackId = await recall(teammate);
  if (!stackId) return undefined;
  const find = async (id: string | undefined) =>
    (await getp('stacks').getStacks()).find((stack) => stack.namespace_id === id);
  const stack = await find(stackId);
  if (stack || !isTemporaryId(stackId)) return stack;
  // The cloud has just made it.
  await getp('stacks').untilTextsSettled(temporaryShareIdOf(stackId));
  return find(await recall(teammate));
}

async function recall(teammate: BriefTeammate): Promise<string | undefined> {
  const known = await recallStackOfSource(sourceOf(teammate));
  return known?.note === documentsOf(teammate) ? known.ids[0] : undefined;
}

/** In whatever order the brief tells of them. */
function documentsOf({ citations = [] }: BriefTeammate): string {
  const urls = citations.flatMap(({ url }) => url || []);
  return JSON.stringify(urls.toSorted());
}
