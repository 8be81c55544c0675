import { SendQueue } from '#api/send-queue.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { SerialQueue } from '#runtime/storage/serial-queue.ts';
import { desktopVariant, type OnboardingStep, toStored } from './onboarding-plan.ts';
import { forget, keepEnd, settle } from './progress-here.ts';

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

/** By account. */
const completion = new SendQueue((accountId) =>
  writes.add(async () => {
    // Somebody else may have signed in meanwhile. It is sent when this user comes back.
    const account = await getp('vesk-auth').getCurrentAccount();
    if (account?.account_id !== accountId) return;
    await getp('onboarding').markVeskUserQibOnboardingCompleteIfNecessary(desktopVariant);
    settle(accountId);
  }),
);

/** No later stage makes up for it, so it is sent until the cloud has it, also by the next start. */
export function storeCompletion(accountId: string): void {
  keepEnd(accountId);
  completion.add(accountId);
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
