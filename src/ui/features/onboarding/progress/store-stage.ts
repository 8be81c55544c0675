import { SendQueue } from '#api/send-queue.ts';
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
  const store = async () => {
    const onboarding = getp('onboarding');
    if ((await onboarding.getQibOnboardingState()).stage === 'COMPLETE') return;
    await onboarding.setQibOnboardingState(toStored(step));
  };
  writes
    .add(store)
    .catch((error: unknown) =>
      log.errorRemoteNoPii('Other machines may begin the onboarding again', error),
    );
}

/** No later stage makes up for it, so it is sent until the cloud has it. */
const completion = new SendQueue((variant) =>
  writes.add(() => getp('onboarding').markVeskUserQibOnboardingCompleteIfNecessary(variant)),
);

export function storeCompletion(): void {
  completion.add(desktopVariant);
}

/** Lets the user begin anew, here and on other machines. Fails without the cloud. */
export async function resetOnboarding(accountId: string): Promise<void> {
  const onboarding = getp('onboarding');
  completion.clear();
  await writes.add(() =>
    Promise.all([
      onboarding.setQibOnboardingState({ variant: '', stage: '' }),
      onboarding.resetVeskUserFirstUseTimestamp(),
    ]),
  );
  forget(accountId);
}
