import { getp } from '#mesh/services.ts';
import { dedupeConcurrentCalls } from '#runtime/dedupe-concurrent-calls.ts';

/** The user's onboarding, for the main process and the workers. */
export const { get, set, clear, isUsersFirstLogin, resetVeskUserFirstUseTimestamp } =
  getp('onboarding');

/** Several that ask at once cause one request to the cloud. */
export const getFirstLoginTime = dedupeConcurrentCalls(getp('onboarding').getFirstLoginTime);
