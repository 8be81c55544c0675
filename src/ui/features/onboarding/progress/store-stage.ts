import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { desktopVariant, type OnboardingStep, toStored } from './onboarding-plan.ts';

const log = tagged('desktop-onboarding-progress');
/** A slow write must not undo a later one. */
const writes = new SerialQueue();

/** For the user's other machines. Nobody waits for it, and what is complete there stays so. */
export function storeStage(step: OnboardingStep): void {
  write(async () => {
    const onboarding = getp('onboarding');
    if ((await onboarding.getQibOnboardingState()).stage === 'COMPLETE') return;
    await onboarding.setQibOnboardingState(toStored(step));
  });
}

export function storeCompletion(): void {
  write(() => getp('onboarding').markVeskUserQibOnboardingCompleteIfNecessary(desktopVariant));
}

function write(change: () => Promise<void>): void {
  writes
    .add(change)
    .catch((error: unknown) =>
      log.errorRemoteNoPii('Other machines may begin the onboarding again', error),
    );
}
