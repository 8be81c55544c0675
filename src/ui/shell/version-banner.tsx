import { buildSettings } from '#runtime/build-settings.ts';
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from './app-shell.css.ts';

/** Which build this is, for its makers and for those who have turned it on because they are asked about it. */
export function VersionBanner() {
  const { version, buildChannel } = useEnvironmentContext();
  const { settings } = useSettings('appDebug');
  const isWanted = isEmployeeAccount(useAccount()) === true || settings?.appDebug === 1;
  const { customBuildTag, buildLabel } = buildSettings;
  if (!customBuildTag && !isWanted) return null;
  return (
    <div className={styles.versionBanner}>
      {customBuildTag
        ? `${version} - CUSTOM (${customBuildTag})`
        : `${version} ${buildLabel.split('-').at(-1) || buildChannel}`}
    </div>
  );
}
