import type { Stack } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { isTemporaryId, temporaryShareIdOf } from '#stack-model/temporary-ids.ts';
import { type BriefTeammate, teammateKeyOf } from './teammates.ts';

/**
 * What the record of a stack begins with that was made of somebody's documents. The stack's id follows: in a
 * record's name it becomes the one that the cloud gives a new stack, also while no window is open.
 */
const beginningOf = (teammate: BriefTeammate) =>
  `teammate-stack ${encodeURIComponent(teammateKeyOf(teammate, 0))} `;

/** Has it on the disk before the stack is made: whoever tries again after a crash would have two. */
export async function rememberStackOf(teammate: BriefTeammate, stackId: string): Promise<void> {
  await forgetStackOf(teammate);
  const record = { written: documentsOf(teammate), sent: '' };
  await getp('unsent-texts').keepText(`${beginningOf(teammate)}${stackId}`, record);
}

export async function forgetStackOf(teammate: BriefTeammate): Promise<void> {
  const texts = getp('unsent-texts');
  for (const { fieldId } of await texts.findTexts(beginningOf(teammate))) {
    await texts.keepText(fieldId, { written: '', sent: '' });
  }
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
  const beginning = beginningOf(teammate);
  const [record] = await getp('unsent-texts').findTexts(beginning);
  return record?.written === documentsOf(teammate)
    ? record.fieldId.slice(beginning.length)
    : undefined;
}

/** In whatever order the brief tells of them. */
function documentsOf({ citations = [] }: BriefTeammate): string {
  const urls = citations.flatMap(({ url }) => url || []);
  return JSON.stringify(urls.toSorted());
}
