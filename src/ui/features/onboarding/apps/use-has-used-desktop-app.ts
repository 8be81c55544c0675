import { useQuery } from '@tanstack/react-query';
import { getp } from '#mesh/services.ts';

/** When the user first installed the desktop application and signed in there, in milliseconds; "0" after a reset. */
const keys = ['VESK_DESKTOP_FIRST_INSTALLED_UTC_MS', 'VESK_DESKTOP_FIRST_LOGIN_UTC_MS'];

/** Whether the user knows the desktop application, so that the web needn't offer it. */
export function useHasUsedDesktopApp(): { hasUsedDesktopApp: boolean; isLoading: boolean } {
  const { data, isLoading, isError } = useQuery({
    queryKey: ['userMetadata', 'hasUsedDesktopApp', ...keys],
    queryFn: () => getp('user-metadata').getUserMetadata(keys),
    retry: false,
    meta: { persistent: true },
  });
  const isUsed = keys.some((key) => parseTime(data?.[key]) > 0);
  return { hasUsedDesktopApp: !isError && isUsed, isLoading };
}

/** Some writers have put the number in quotes. */
function parseTime(text = ''): number {
  const time = Number(text.replace(/^"(.*)"$/, '$1'));
  return Number.isFinite(time) ? time : 0;
}
