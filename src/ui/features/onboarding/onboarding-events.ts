/*
 * Defines the analytics events of the onboarding as builders that are made once, when the module
 * loads. A caller such as a step calls one with the properties of the moment and hands the result
 * to the reporting function. Several builders share one set of fixed properties.
 */
import { eventBuilder } from '#analytics/events/event-builder.ts';

export const desktopOnboardingStartEvent = eventBuilder('start', 'desktop_onboarding');
export const profileCreatedEvent = eventBuilder('succeed', 'vesk_profile_created');

/**
 * A change here reaches the events that are given this object, but not those built from two
 * arguments, such as the completion of a step.
 */
const common = { featureLine: 'onboarding' };
export const onboardingStepViewEvent = eventBuilder('view', 'onboarding_step', 'vesk', common);
export const onboardingStepCompleteEvent = eventBuilder('complete', 'onboarding_step');
/**
 * Spreading makes a new object, so the added surface stays out of the events that share the common
 * properties.
 */
export const setupCtaClickEvent = eventBuilder('click', 'setup_cta', 'vesk', {
  ...common,
  veskActionSurface: 'setup',
});
export const browserProfileSelectEvent = eventBuilder('select', 'browser_profile', 'vesk', common);
export const browserProfilesSaveEvent = eventBuilder('save', 'browser_profiles', 'vesk', common);
export const localFolderButtonEvent = eventBuilder('click', 'local_folder_button', 'vesk', common);
export const onboardingConnectorClickEvent = eventBuilder('click', 'onboarding_connector');
export const popupModalViewEvent = eventBuilder('view', 'vesk_popup_modal', 'vesk', common);
export const stepSkipEvent = eventBuilder('select', 'vesk_self_serve_onboarding_step_skip');
export const continueWithoutAppsEvent = eventBuilder(
  'continue',
  'vesk_self_serve_onboarding',
  'vesk',
  common,
);
export const learnMoreEvent = eventBuilder('select', 'vesk_learn_more', 'vesk', common);
export const teamNameFieldEvent = eventBuilder('click', 'profiling_team_name', 'vesk', common);
export const teamSizeEvent = eventBuilder('select', 'profiling_team_size', 'vesk', common);
export const workTypeEvent = eventBuilder('select', 'profiling_work_type', 'vesk', common);
