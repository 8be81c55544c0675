/** What new and old users can begin with on the start page, and the hints that explain the page. */

export { StartChips, type StartChipsProps } from './start/start-chips.tsx';

// For what else the start page shows

export { useNuxPhase } from './first-login.ts';
export { getConnectorlessPrompts, getCuratedPrompts } from './model/curated-prompts.ts';
export {
  type ChecklistIllustration,
  OnboardingChecklistAsset,
} from './scenes/onboarding-checklist-asset.tsx';
export {
  chatForwardSince,
  chatForwardTooltips,
  lastChatForwardStep,
  useChatForwardLoginCutoff,
  useTriggerChatForwardTooltips,
} from './tooltips/chat-forward-tooltips.ts';
export { TourAsset, type TourBeat } from './tour/tour-asset.tsx';
export { useEndSmartChipsTour } from './tour/use-smart-chips-tour.ts';
export { usePersonalizedChipPrompts } from './use-smart-chips.ts';
