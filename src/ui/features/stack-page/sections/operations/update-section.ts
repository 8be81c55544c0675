import type { StackSection } from '#api/records/stack.ts';
import type { RouteArgument } from '#api/route-table.ts';
import { getp } from '#mesh/services.ts';

export type SectionFieldUpdate = RouteArgument<'stacksV2UpdateSection'>['updates'][number];

/** What can be changed of a section by itself. An empty text counts, an absent field stays. */
export type SectionFields = Pick<StackSection, 'title' | 'description' | 'layout' | 'sort_key'>;

const fields = ['title', 'description', 'layout', 'sort_key'] as const;

/** Changes one section of a stack in the cloud, and answers it as it is then. */
export async function updateSection(
  shareId: string,
  sectionId: string,
  changes: SectionFields,
): Promise<StackSection> {
  const updates = fields.flatMap((name): SectionFieldUpdate[] => {
    const value = changes[name];
    const tag = `${name}_update` as const;
    return value === undefined ? [] : [{ field: { '.tag': tag, [tag]: value } }];
  });
  if (updates.length === 0) throw new Error('updateStackSectionV2 requires at least one field');
  const argument = { stack_id: shareId, section_id: sectionId, updates };
  const answer = await getp('hvk-api').callApiV2('stacksV2UpdateSection', argument);
  const { section } = answer;
  if (!section) throw new Error('stacksV2UpdateSection returned no section');
  if (section.id !== sectionId)
    throw new Error('stacksV2UpdateSection returned a different section');
  return section;
}
