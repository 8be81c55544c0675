import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import type { StacksOnboardingState } from '#services/onboarding/contract.ts';

const log = tagged('stacks-onboarding');

const nothing: StacksOnboardingState = {
  createdStack: false,
  startedChat: false,
  addedItem: false,
  viewedSplash: false,
  querySuggestionsTooltipDismissed: false,
  seenStackSharingInfoModal: false,
  seenNuxModal: false,
};

/** All steps are stored together: one that was read before another was written would take that back. */
const notes = new SerialQueue();

const read = () => getp('onboarding').getStacksOnboardingState();

/**
 * How far the user has got to know stacks, with all that was noted until now. Empty for one who hasn't
 * begun, undefined while nobody knows.
 */
export function readStacksOnboarding(): Promise<Partial<StacksOnboardingState> | undefined> {
  return notes.add(read);
}

/** From now on the user has done or seen this, on all of their devices. */
export function noteStacksStep(step: keyof StacksOnboardingState): void {
  notes
    .add(async () => {
      const state = await read();
      await getp('onboarding').setStacksOnboardingState({ ...nothing, ...state, [step]: true });
    })
    .catch((error: unknown) => log.warnLocal(`The step "${step}" is forgotten`, error));
}
