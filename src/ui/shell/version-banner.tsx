import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { useSettings } from '#ui/page/settings/settings-store.ts';
import * as styles from './app-shell.css.ts';

/** Which build this is, for those who have turned it on because they are asked about it. */
export function VersionBanner() {
  const { version, buildChannel } = useEnvironmentContext();
  const { settings } = useSettings('appDebug');
  if (settings?.appDebug !== 1) return null;
  return (
    <div className={styles.versionBanner}>
      {version} {buildChannel}
    </div>
  );
}
