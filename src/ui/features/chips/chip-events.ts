import type { QepEvent } from '#services/product-logging/contract.ts';

const eventBuilder =
  (action: string, object: string) =>
  (properties: Readonly<Record<string, unknown>> = {}): QepEvent => ({
    class: 'vesk',
    action,
    object,
    properties: { featureLine: 'onboarding', ...properties },
  });

const onStartPage = { veskActionSurface: 'start_page' };

export const chipShownEvent = (veskSmartChip: string) =>
  eventBuilder('shown', 'vesk_smart_chip')({ ...onStartPage, veskSmartChip });
export const chipClickEvent = (veskSmartChip: string) =>
  eventBuilder('click', 'vesk_smart_chip')({ ...onStartPage, veskSmartChip });
export const chipPromptSelectEvent = (veskSmartChip: string, isPersonalizedPrompt: boolean) =>
  eventBuilder(
    'select',
    'vesk_smart_chip_prompt',
  )({ ...onStartPage, veskSmartChip, isPersonalizedPrompt });

export const tourStartEvent = eventBuilder('start', 'vesk_smart_chips_tour');
export const tourStepShownEvent = (smartChipsTourStep: number) =>
  eventBuilder('shown', 'vesk_smart_chips_tour_step')({ smartChipsTourStep });
export const tourNextClickEvent = (smartChipsTourStep: number) =>
  eventBuilder(
    'click',
    'vesk_smart_chips_tour_next',
  )({ ...onStartPage, actionSurfaceComponent: 'omnibox', smartChipsTourStep });
export const tourCompleteEvent = eventBuilder('complete', 'vesk_smart_chips_tour');
