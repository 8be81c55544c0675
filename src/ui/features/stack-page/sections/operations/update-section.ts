import type { StackSection } from '#api/records/stack.ts';
import { getp } from '#mesh/services.ts';
import { buildSectionFieldUpdates, type SectionFields } from '#stack-model/sections.ts';

/**
 * Changes the texts of a section. Without the cloud they wait for it: what is answered then is the section as
 * it will be.
 */
export function updateSectionTexts(
  stackId: string,
  sectionId: string,
  texts: Pick<SectionFields, 'title' | 'description'>,
): Promise<StackSection> {
  return getp('stacks').updateStackSection({ stackId, section: { id: sectionId, ...texts } });
}

/** Changes one section of a stack in the cloud, and answers it as it is then. */
export async function updateStackSectionV2(
  shareId: string,
  sectionId: string,
  changes: SectionFields,
): Promise<StackSection> {
  const updates = buildSectionFieldUpdates(changes);
  if (updates.length === 0) throw new Error('updateStackSectionV2 requires at least one field');
  const argument = { stack_id: shareId, section_id: sectionId, updates };
  const answer = await getp('hvk-api').callApiV2('stacksV2UpdateSection', argument);
  const { section } = answer;
  if (!section) throw new Error('stacksV2UpdateSection returned no section');
  if (section.id !== sectionId)
    throw new Error('stacksV2UpdateSection returned a different section');
  return section;
}
