/*
 * Works out in one place what the settings show, from the surface, the account, the developer
 * check and feature flags. The hook returns plain booleans in a new object at each render, so the
 * object itself is no stable dependency for effects.
 */
import { useEnvironmentContext } from '#runtime/environment-provider.tsx';
import { isEmployeeAccount } from '#runtime/maker-accounts.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { useIsDeveloper } from '#ui/page/sign-in/use-is-developer.ts';

/** Which tabs of the settings this user sees, and which sections of them. */
export interface SettingsSectionVisibility {
  general: {
    theme: boolean;
    locale: boolean;
    preferences: boolean;
    more: boolean;
    motion: boolean;
    debug: boolean;
    /** What the browser extension does, where it shows the settings. */
    extension: boolean;
    security: boolean;
  };
  apps: { showConnectorsPage: boolean };
  keyboardShortcuts: boolean;
  localFiles: boolean;
  browserData: boolean;
  internalFeatures: boolean;
  internalDeveloper: boolean;
  internalErrorHistory: boolean;
  internalDiscoveryProfiler: boolean;
  /**
   * Needs a developer and the desktop: on the surface 'extension' it is false for developers too.
   */
  internalWorkerHealth: boolean;
  /**
   * Needs both of its flags; neither the account nor the surface plays a part.
   */
  localApps: boolean;
}

export function useSettingsSectionVisibility(): SettingsSectionVisibility {
  const { surface } = useEnvironmentContext();
  // No verdict counts as no, so the debug section stays hidden until the account is known to be an
  // employee's.
  const isInternal = isEmployeeAccount(useAccount()) ?? false;
  const seesInternals = useIsDeveloper();
  // The flags are read without conditions, because hooks must run in the same order at each
  // render; they are combined only in the result.
  const hasMotion = useFeatureEnabled('vesk_2025_12_17_reduced_motion');
  const hasLocalIndex = useFeatureEnabled('vesk_2025_10_02_enable_wharl');
  const hasChatIngestion = useFeatureEnabled('vesk_pelloc_2025_11_07_local_slack_ingestion');
  return {
    general: {
      theme: true,
      locale: true,
      preferences: true,
      more: true,
      motion: hasMotion,
      debug: isInternal,
      extension: surface === 'extension',
      security: surface === 'extension',
    },
    apps: { showConnectorsPage: true },
    keyboardShortcuts: true,
    localFiles: true,
    browserData: true,
    internalFeatures: seesInternals,
    internalDeveloper: seesInternals,
    internalErrorHistory: seesInternals,
    internalDiscoveryProfiler: seesInternals,
    internalWorkerHealth: seesInternals && surface === 'desktop',
    localApps: hasLocalIndex && hasChatIngestion,
  };
}
