import { useTranslation } from '#i18n/use-translation.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

/** By the time of the day. */
export function useGreeting(): string {
  const { t } = useTranslation();
  const { name } = useAccount() ?? {};
  const firstName = name?.familiar_name || name?.given_name;
  const hour = new Date().getHours();
  if (hour >= 18 || hour < 5) return t('greeting_with_name_evening');
  if (hour >= 12 || !firstName) return t('greeting_with_name_afternoon');
  return t('greeting_with_name_morning', { name: firstName });
}
