/*
 * Picks a greeting by the local hour: evening from 18 to 4, afternoon from 12 to 17, morning from
 * 5 to 11.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { useCurrentAccountName } from '#ui/page/sign-in/sign-in.ts';

/** By the time of the day. */
export function useGreeting(): string {
  const { t } = useTranslation();
  const name = useCurrentAccountName();
  const hour = new Date().getHours();
  if (hour >= 18 || hour < 5) return t('greeting_with_name_evening');
  // The morning text needs a name: at 9 without one, this text is used.
  if (hour >= 12 || !name) return t('greeting_with_name_afternoon');
  return t('greeting_with_name_morning', { name });
}
