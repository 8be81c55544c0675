/** Stacks as cards, for other pages than that of all stacks. */

export { StackGridCard, type StackGridCardProps } from './cards/stack-grid-card.tsx';
export { useStartNewStack } from './new/use-start-new-stack.ts';
export { stackFilterName } from './start/stacks-filter-menu.tsx';
export { StacksTabPanel, type StacksTabPanelProps } from './start/stacks-tab-panel.tsx';
