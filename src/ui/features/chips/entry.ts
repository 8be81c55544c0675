/** What new and old users can begin with on the start page, and the hints that explain the page. */

export { StartChips, type StartChipsProps } from './start/start-chips.tsx';

// For what else the start page shows

export { useNuxPhase } from './first-login.ts';
export { getConnectorlessPrompts } from './model/curated-prompts.ts';
export {
  chatForwardTooltips,
  lastChatForwardStep,
  useChatForwardLoginCutoff,
  useChatForwardTooltipTrigger,
} from './tooltips/chat-forward-tooltips.ts';
export {
  nuxIntroStateAtom,
  onboardingOverlaySuppressedAtom,
  smartChipsTourEligibleAtom,
  smartChipsTourShownAtom,
  smartChipsTourStartedAtom,
  smartChipsTourSuppressedAtom,
} from './tour/tour-state.ts';
