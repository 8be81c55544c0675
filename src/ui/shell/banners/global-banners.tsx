import { atom, useSetAtom } from 'jotai';
import { useEffect, useRef } from 'react';
import { useIsDeveloper } from '#ui/page/sign-in/use-is-developer.ts';
import { NetworkNotice } from '../login/network-notice.tsx';
import { MobileAppDownloadBanner } from '../mobile-app/mobile-app-download-banner.tsx';
import { DeprecationBanner } from './deprecation-banner.tsx';
import { DesktopHandoffBanner } from './desktop-handoff-banner.tsx';
import { FeatureRingPill } from './feature-ring-pill.tsx';
import * as styles from './global-banners.css.ts';
import { SessionRecordingBanner } from './session-recording-banner.tsx';

/** Pixels that the banners take above the page, for what is placed by the window. */
export const bannerStackHeightAtom = atom(0);

/** Notices about the application as a whole, above every page of the main window. */
export function GlobalBanners() {
  const isInternal = useIsDeveloper();
  const setHeight = useSetAtom(bannerStackHeightAtom);
  const stackRef = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const stack = stackRef.current;
    if (!stack) return;
    const observer = new ResizeObserver(() => setHeight(stack.offsetHeight));
    observer.observe(stack);
    return () => observer.disconnect();
  }, [setHeight]);
  return (
    <div ref={stackRef} className={styles.banners}>
      <NetworkNotice />
      <DeprecationBanner />
      <MobileAppDownloadBanner />
      <DesktopHandoffBanner />
      <SessionRecordingBanner />
      {isInternal && <FeatureRingPill />}
    </div>
  );
}
