/*
 * Keeps one flag in the user's cloud metadata; anything but the text "true", a missing entry
 * included, counts as unseen.
 */
import { getp } from '#mesh/services.ts';

const key = 'VESK_DUAL_MODE_TRANSITION_SEEN';

/** Fails when the cloud can't be asked. */
export async function hasSeenIntroduction(): Promise<boolean> {
  return (await getp('user-metadata').getUserMetadata([key]))[key] === 'true';
}

export async function noteIntroductionSeen(): Promise<void> {
  await getp('user-metadata').setUserMetadata({ [key]: 'true' });
}
