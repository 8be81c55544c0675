/*
 * Builds the analytics events of the chips and their tour. chipEvent fixes the action, the object
 * and the feature line; the builder it returns takes the properties of a single occurrence later.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';

const chipEvent = (action: string, object: string) =>
  eventBuilder(action, object, 'vesk', { featureLine: 'onboarding' });
const shownEvent = chipEvent('shown', 'vesk_smart_chip');
const clickEvent = chipEvent('click', 'vesk_smart_chip');
const promptSelectEvent = chipEvent('select', 'vesk_smart_chip_prompt');
const stepShownEvent = chipEvent('shown', 'vesk_smart_chips_tour_step');
const nextClickEvent = chipEvent('click', 'vesk_smart_chips_tour_next');

/**
 * Spread into the events that name the start page as their surface, so the value is kept in one
 * place.
 */
const onStartPage = { veskActionSurface: 'start_page' };

export const chipShownEvent = (veskSmartChip: string) =>
  shownEvent({ ...onStartPage, veskSmartChip });
export const chipClickEvent = (veskSmartChip: string) =>
  clickEvent({ ...onStartPage, veskSmartChip });
export const chipPromptSelectEvent = (veskSmartChip: string, isPersonalizedPrompt: boolean) =>
  promptSelectEvent({ ...onStartPage, veskSmartChip, isPersonalizedPrompt });

/**
 * Exported as the bare builder: nothing is filled in here, neither a step nor the surface.
 */
export const tourStartEvent = chipEvent('start', 'vesk_smart_chips_tour');
/**
 * Carries the step alone, unlike the click on Next below.
 */
export const tourStepShownEvent = (smartChipsTourStep: number) =>
  stepShownEvent({ smartChipsTourStep });
export const tourNextClickEvent = (smartChipsTourStep: number) =>
  nextClickEvent({ ...onStartPage, actionSurfaceComponent: 'omnibox', smartChipsTourStep });
export const tourCompleteEvent = chipEvent('complete', 'vesk_smart_chips_tour');
