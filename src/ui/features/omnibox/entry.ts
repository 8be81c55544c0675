/**
 * The omnibox: where people type what they look for.
 */

// An omnibox for a page

export { PageOmnibox, type PageOmniboxProps } from './page/page-omnibox.tsx';
export type { OmniboxResult } from './rows/omnibox-result.ts';
export { useOmniboxSurface } from './surface.ts';
export type { Omnibox, OmniboxAttachments } from './use-omnibox.ts';

// Parts of it for other places

export { OpenPersistentWindowButton } from './field/open-persistent-window-button.tsx';
export { MovingSign } from './modes/moving-sign.tsx';
export {
  ScopedModeButtonsRow,
  type ScopedModeButtonsRowProps,
} from './modes/scoped-mode-buttons-row.tsx';
export { OmniboxSendButtons, type OmniboxSendButtonsProps } from './page/send-controls.tsx';
export { useStages } from './page/use-stages.ts';

// Agents that users have built

export {
  useLaunchWorkflowAgent,
  useWorkflowAgent,
  useWorkflowAgents,
} from './agents/workflow-agents.ts';

// Where searches begin, and what opens of what they find

export { openOutside } from './launch/launch-context.ts';
export { openDocument } from './launch/open-document.ts';
export { submissionTime } from './launch/submission-time.ts';
export { firstLoginAtom } from './search/first-login.ts';
export { knownPeopleAtom } from './search/known-people.ts';

// How much of what is found is seen and opened

export { useResultImpressionMetrics } from './analytics/use-result-impression-metrics.ts';

// What pages tell the omnibox

export {
  type AddLinkToStack,
  addLinkToStackAtom,
  type StackLink,
} from './launch/add-link-to-stack.ts';
export { focusRequestedAtom, hoveredChipPromptAtom } from './state/omnibox-state.ts';

// Parts of a page that fail by themselves

export { WrappedErrorBoundary } from './errors/wrapped-error-boundary.tsx';
