/*
 * Keeps two onboarding lists, of ids and of texts, and writes each only when it gains an entry.
 */
import { getOnboardingValue, setOnboardingValue } from '#ui/page/onboarding/onboarding-values.ts';

/** A suggestion for new users that was tried isn't offered again. */
export async function noteUsedDemoSuggestion(uuid: string, text?: string): Promise<void> {
  if (!uuid.startsWith('demo-suggestion')) return;
  const seen = (await getOnboardingValue('seenOmniboxDemoSuggestions')) ?? [];
  if (!seen.includes(uuid)) {
    await setOnboardingValue('seenOmniboxDemoSuggestions', [...seen, uuid]);
  }
  // Checked apart from the id, since a known id can come with a new text.
  const used = (await getOnboardingValue('usedDemoSuggestionTitles')) ?? [];
  if (text && !used.includes(text)) {
    await setOnboardingValue('usedDemoSuggestionTitles', [...used, text]);
  }
}
