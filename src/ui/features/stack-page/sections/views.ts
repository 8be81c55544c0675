import type { StackSection } from '#api/records/stack.ts';
import type { Tagged } from '#api/records/tagged.ts';

/** How the items of a section are shown. */
export type SectionView = 'grid' | 'list';
/** "mixed": as each section has it. */
export type StackView = SectionView | 'mixed';

/** What the user has chosen on this page. It wins over what is stored. */
export type LocalView =
  | { kind: 'uniform'; view: SectionView }
  /** By section id. */
  | { kind: 'mixed'; views: Readonly<Record<string, SectionView>> };

export const layoutOfView = {
  grid: { '.tag': 'stack_section_grid' },
  list: { '.tag': 'stack_section_list' },
} as const satisfies Record<SectionView, StackSection['layout']>;

export const displayLayoutOfView: Readonly<Record<StackView, Tagged>> = {
  ...layoutOfView,
  mixed: { '.tag': 'stack_section_none' },
};

function viewOfLayout(layout: Tagged | undefined): SectionView | undefined {
  switch (layout?.['.tag']) {
    case 'stack_section_grid':
      return 'grid';
    case 'stack_section_list':
      return 'list';
    default:
      return undefined;
  }
}

/** @param displayLayout of the stack: it wins over the section's own unless it is "none". */
export function resolveSectionView(
  { id = '', layout }: StackSection,
  local: LocalView | undefined,
  displayLayout: Tagged | undefined,
): SectionView {
  const chosen = local?.kind === 'uniform' ? local.view : local?.views[id];
  return chosen ?? viewOfLayout(displayLayout) ?? viewOfLayout(layout) ?? 'list';
}

export function resolveStackPageView(
  sections: readonly StackSection[],
  local: LocalView | undefined,
  displayLayout: Tagged | undefined,
): StackView {
  if (local?.kind === 'uniform') return local.view;
  const uniform = local ? undefined : viewOfLayout(displayLayout);
  if (uniform) return uniform;
  const views = new Set(
    sections.map((section) => resolveSectionView(section, local, displayLayout)),
  );
  if (views.size > 1) return 'mixed';
  return views.has('grid') ? 'grid' : 'list';
}

/** The sections as they are, but for one. */
export function withSectionView(
  sections: readonly StackSection[],
  [sectionId, view]: readonly [string, SectionView],
  local: LocalView | undefined,
  displayLayout: Tagged | undefined,
): LocalView {
  const views = sections.map((section): [string, SectionView] => [
    section.id ?? '',
    section.id === sectionId ? view : resolveSectionView(section, local, displayLayout),
  ]);
  return { kind: 'mixed', views: Object.fromEntries(views) };
}
