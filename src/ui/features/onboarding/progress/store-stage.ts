import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { desktopVariant, type OnboardingStep, toStored } from './onboarding-plan.ts';
import { forget } from './progress-here.ts';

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

/** Lets the user begin anew, here and on other machines. Fails without the cloud. */
export async function resetOnboarding(accountId: string): Promise<void> {
  const onboarding = getp('onboarding');
  await writes.add(() =>
    Promise.all([
      onboarding.setQibOnboardingState({ variant: '', stage: '' }),
      onboarding.resetVeskUserFirstUseTimestamp(),
    ]),
  );
  forget(accountId);
}

function write(change: () => Promise<void>): void {
  writes
    .add(change)
    .catch((error: unknown) =>
      log.errorRemoteNoPii('Other machines may begin the onboarding again', error),
    );
}
