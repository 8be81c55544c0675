import { useAtomValue } from 'jotai';
import { useTranslation } from '#i18n/use-translation.ts';
import { getEnvironmentContext, isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { onboardingValuesAtom } from '#ui/page/onboarding/onboarding-values.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import type { OmniboxSurface } from '../surface.ts';

/**
 * Whoever is new to the web site finds their own name in the field: a search that surely finds
 * something. Undefined for everybody else.
 */
export function useFirstSearchInlineCta(
  surface: OmniboxSurface,
): { query: string; inlineCTAText: string } | undefined {
  const { t } = useTranslation();
  const values = useAtomValue(onboardingValuesAtom);
  const name = useAccount()?.name?.display_name;
  const isWeb = getEnvironmentContext()?.surface === 'web' || isEmbeddedDesktopExperience();
  if (!surface.isStartPage || !isWeb || !values || values.firstLoginTimeWeb || !name) {
    return undefined;
  }
  return { query: name, inlineCTAText: t('first_search_inline_cta') };
}
