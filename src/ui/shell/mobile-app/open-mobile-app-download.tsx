import { showModal } from '#ui/design/modal/show-modal.ts';
import { latePart } from '#ui/page/late-part.tsx';

const MobileAppDownloadModal = latePart(
  async () => (await import('./mobile-app-download-modal.tsx')).MobileAppDownloadModal,
);

/** Leads to the application for phones, over whatever page is open. */
export function openMobileAppDownload(): void {
  showModal((close) => <MobileAppDownloadModal onClose={close} />);
}
