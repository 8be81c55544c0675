import { lazy, Suspense } from 'react';
import { hideModal, showModal } from '#ui/design/modal/show-modal.ts';

const MobileAppDownloadModal = lazy(async () => ({
  default: (await import('./mobile-app-download-modal.tsx')).MobileAppDownloadModal,
}));

/** Over whatever page is open. */
export function openMobileAppDownload(): void {
  showModal(
    <Suspense fallback={null}>
      <MobileAppDownloadModal onClose={hideModal} />
    </Suspense>,
  );
}
