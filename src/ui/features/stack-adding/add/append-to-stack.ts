import { type Addition, type AdditionOutcome, addToStack } from './add-to-stack.ts';
import { planPlaces } from './plan-places.ts';

/** Adds links after all others that stand in no section, in their order. Never fails, as `addToStack`. */
export async function appendToStack(
  addition: Pick<Addition, 'stack' | 'useV2' | 'links' | 'buttons'>,
): Promise<AdditionOutcome> {
  const { stack, links } = addition;
  const { keys, repairs } = await planPlaces({ stack, count: links.length });
  return addToStack({
    ...addition,
    keyRepairs: repairs,
    links: links.map((link, index) => ({ ...link, sort_key: keys[index] ?? '' })),
  });
}
