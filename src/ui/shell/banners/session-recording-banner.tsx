import { useAtom } from 'jotai';
import { useEffect, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { SystemBanner } from '#ui/design/banner/system-banner.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { dismissedBannersAtom } from './dismissed-banners.ts';

declare global {
  /** Internal builds may be recorded, to test changes against it. The recorder puts this into the page. */
  var uiTestRecorder: { isRecording(): boolean } | undefined;
}

/** Milliseconds between two looks: the recorder tells nobody when it begins. */
const lookIntervalMs = 1000;

/** Whoever is recorded knows it. */
export function SessionRecordingBanner() {
  const { t } = useTranslation();
  const account = useAccount()?.public_account_id;
  const [dismissed, dismiss] = useAtom(dismissedBannersAtom);
  const id = `recording ${account}`;
  const isDismissed = dismissed.includes(id);
  const isRecording = useIsRecording(!isDismissed);
  if (!account || !isRecording || isDismissed) return null;
  return (
    <SystemBanner
      tone="warning"
      borderRadius="None"
      withTitle={t('meticulous_recording_banner_title')}
      withCloseButton={
        <SystemBanner.CloseButton aria-label={t('dismiss')} onClick={() => dismiss(id)} />
      }
    >
      {t('meticulous_recording_banner_text')}
    </SystemBanner>
  );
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
