import { concat, defer } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { OnboardingValues } from '#services/onboarding/contract.ts';
import { followed } from '#ui/page/followed.ts';

const log = tagged('Omnibox');

/** What the user has seen and dismissed; undefined until it is known. */
export const onboardingValuesAtom = followed(() =>
  concat(
    defer(() => getp('onboarding').getAll()),
    get('onboarding').onboardingValuesObservable(),
  ),
);

/** A mark that is lost costs nothing but a hint that comes once more. */
export function setOnboardingValue<Key extends keyof OnboardingValues>(
  key: Key,
  value: OnboardingValues[Key],
): void {
  getp('onboarding')
    .set(key, value)
    .catch((error: unknown) => log.warnRemoteNoPii('Failed to update onboarding value:', error));
}

/** A suggestion for new users that was tried isn't offered again. */
export async function noteUsedDemoSuggestion(uuid: string, text?: string): Promise<void> {
  if (!uuid.startsWith('demo-suggestion')) return;
  const { seenOmniboxDemoSuggestions: seen = [], usedDemoSuggestionTitles: used = [] } =
    await getp('onboarding').getAll();
  if (!seen.includes(uuid)) setOnboardingValue('seenOmniboxDemoSuggestions', [...seen, uuid]);
  if (text && !used.includes(text)) setOnboardingValue('usedDemoSuggestionTitles', [...used, text]);
}
