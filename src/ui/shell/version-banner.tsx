import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './app-shell.css.ts';

/** Which build this is, for those who are asked about it. */
export function VersionBanner() {
  const { version, buildChannel } = useEnvironmentContext();
  const { settings } = useSettings('appDebug');
  if (!isEmployeeAccount(useAccount()) && settings?.appDebug !== 1) return null;
  return (
    <div className={styles.versionBanner}>
      {version} {buildChannel}
    </div>
  );
}
