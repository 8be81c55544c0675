import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { SystemBanner } from '#ui/design/banner/system-banner.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { dismissBanner, getDismissedBanners } from './dismissed-banners.ts';

declare global {
  /** Internal builds may be recorded, to test changes against it. The recorder puts this into the page. */
  var uiTestRecorder: { isRecording(): boolean } | undefined;
}

/** Milliseconds between two looks: the recorder tells nobody when it begins. */
const lookIntervalMs = 1000;

const idStart = 'recording ';

export interface SessionRecordingBannerProps {
  /** Where the public ids of the accounts are kept that have put it away; in this browser when absent. */
  getDismissedAccounts?: () => ReadonlySet<string>;
  setDismissedAccounts?: (accounts: ReadonlySet<string>) => void;
  /** The user can't put the banner away. */
  alwaysShow?: boolean;
}

/** Whoever is recorded knows it. */
export function SessionRecordingBanner({
  getDismissedAccounts = readAccounts,
  setDismissedAccounts = keepAccounts,
  alwaysShow = false,
}: SessionRecordingBannerProps) {
  const { t } = useTranslation();
  const account = useAccount()?.public_account_id;
  const [dismissed, setDismissed] = useState(getDismissedAccounts);
  const isDismissed = !alwaysShow && account !== undefined && dismissed.has(account);
  const isRecording = useIsRecording(!isDismissed);
  if (!account || !isRecording || isDismissed) return null;
  const dismiss = () => {
    const accounts = new Set(getDismissedAccounts()).add(account);
    setDismissedAccounts(accounts);
    setDismissed(accounts);
  };
  return (
    <SystemBanner
      tone="warning"
      borderRadius="None"
      withTitle={t('meticulous_recording_banner_title')}
      withCloseButton={
        !alwaysShow && <SystemBanner.CloseButton aria-label={t('dismiss')} onClick={dismiss} />
      }
    >
      {t('meticulous_recording_banner_text')}
    </SystemBanner>
  );
}

function readAccounts(): ReadonlySet<string> {
  const ids = getDismissedBanners().filter((id) => id.startsWith(idStart));
  return new Set(ids.map((id) => id.slice(idStart.length)));
}

function keepAccounts(accounts: ReadonlySet<string>): void {
  for (const account of accounts) dismissBanner(`${idStart}${account}`);
}

function useIsRecording(isEnabled: boolean): boolean {
  const [isRecording, setIsRecording] = useState(false);
  useEffect(() => {
    const look = () => setIsRecording(globalThis.uiTestRecorder?.isRecording() === true);
    if (!isEnabled || !globalThis.uiTestRecorder) return;
    look();
    const timer = setInterval(look, lookIntervalMs);
    return () => clearInterval(timer);
  }, [isEnabled]);
  return isRecording;
}
