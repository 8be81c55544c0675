/*
 * Reads and writes two onboarding states kept in the user's cloud metadata, written as JSON texts
 * of the form `variant:stage`. Reads go through readMetadata and give a fallback when the request
 * or the parsing fails. Writes of metadata go through writeJsonMetadata, which logs a failure
 * instead of throwing. The two methods that read before they mark completion treat a failed read
 * differently: for a stack recipient nothing is written, for the QIB state the write goes ahead.
 */
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { OnboardingService, QibOnboardingState } from './contract.ts';
import { readMetadata, writeJsonMetadata } from './user-metadata.ts';

const USER_STATE_KEY = 'VESK_USER_ONBOARDING_STATE';
const QIB_STATE_KEY = 'VESK_QIB_ONBOARDING_STATE';

const logger = tagged('service-onboarding');

type Progress = Pick<
  OnboardingService,
  | 'getUserOnboardingState'
  | 'markVeskUserQivOnboardingCompleteIfNecessary'
  | 'markVeskUserStackRecipientCompleteIfNecessary'
  | 'getQibOnboardingState'
  | 'setQibOnboardingState'
  | 'markVeskUserQibOnboardingCompleteIfNecessary'
>;

/** How far the user has come in the first steps, the same on every machine. */
export const onboardingProgress: Progress = {
  async getUserOnboardingState() {
    try {
      // A stored JSON `null` becomes undefined here, so callers meet one value for "no state".
      return JSON.parse((await readMetadata(USER_STATE_KEY)) ?? '') ?? undefined;
    } catch (error) {
      const text = 'getOnboardingState - Failed to fetch user onboarding state metadata';
      logger.errorRemoteNoPii(text, error);
      return undefined;
    }
  },
  // Writes without reading first and so replaces the earlier state; the variant `ADMIN` is stored
  // as `"ADMIN:COMPLETE"`, quotes included.
  markVeskUserQivOnboardingCompleteIfNecessary: (variant) =>
    writeJsonMetadata(USER_STATE_KEY, `${variant}:COMPLETE`),
  async markVeskUserStackRecipientCompleteIfNecessary() {
    let state: string | undefined;
    try {
      state = await readMetadata(USER_STATE_KEY);
    } catch (error) {
      // Whatever the cloud holds may be worth more than this.
      logger.errorRemoteNoPii('The onboarding state is unknown and stays as it is', error);
      return;
    }
    // This is the raw JSON text, so a stored null arrives as the four letters `null`. Any other
    // text, such as `"ADMIN:COMPLETE"`, is kept.
    if (!state || state === 'null') {
      await writeJsonMetadata(USER_STATE_KEY, 'STACK_RECIPIENT:COMPLETE');
    }
  },
  async getQibOnboardingState() {
    try {
      return deserializeQibOnboardingState(JSON.parse((await readMetadata(QIB_STATE_KEY)) ?? ''));
    } catch (error) {
      logger.errorRemoteNoPii('getQibOnboardingState - Failed to fetch metadata', error);
      return { variant: '', stage: '' };
    }
  },
  setQibOnboardingState: ({ variant, stage }) =>
    writeJsonMetadata(QIB_STATE_KEY, `${variant}:${stage}`),
  async markVeskUserQibOnboardingCompleteIfNecessary(variant) {
    if ((await onboardingProgress.getQibOnboardingState()).stage === 'COMPLETE') return;
    await onboardingProgress.setQibOnboardingState({ variant, stage: 'COMPLETE' });
    // The write before this swallows its own failure, so this call is made even if the metadata
    // was not saved. A failure of this call does reach the caller.
    await getp('hvk-api').callApiV2('veskGrowthMarkQibOnboardingComplete', {
      onboarding_variant: variant,
    });
  },
};

function deserializeQibOnboardingState(value: unknown): QibOnboardingState {
  if (typeof value === 'string') {
    const [variant, stage, ...rest] = value.split(':');
    // `a:b` gives variant `a` and stage `b`; `a` lacks a stage and `a:b:c` has a part too many, so
    // both are logged and read as no state.
    if (variant !== undefined && stage !== undefined && !rest.length) return { variant, stage };
    logger.errorRemoteNoPii(`deserializeQibOnboardingState - Invalid format: ${value}`);
  } else if (value !== null) {
    logger.errorRemoteNoPii(`deserializeQibOnboardingState - Expected string, got ${typeof value}`);
  }
  return { variant: '', stage: '' };
}
