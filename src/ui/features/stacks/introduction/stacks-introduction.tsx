import { latePart } from '#ui/page/late-part.tsx';
import { useStacksNuxModal } from './use-stacks-nux-modal.ts';

const StacksNuxModal = latePart(
  async () => (await import('./stacks-nux-modal.tsx')).StacksNuxModal,
);

export interface StacksIntroductionProps {
  /** Called when the user closes the introduction to begin on this page. */
  onClosed?: (() => void) | undefined;
}

/** Tells what stacks are good for, on the first page of stacks that the user opens. */
export function StacksIntroduction({ onClosed }: StacksIntroductionProps) {
  const { isNuxModalOpen, handleNuxModalClose, handleNuxModalExplore } =
    useStacksNuxModal(onClosed);
  if (!isNuxModalOpen) return null;
  return <StacksNuxModal onClose={handleNuxModalClose} onExplore={handleNuxModalExplore} />;
}
