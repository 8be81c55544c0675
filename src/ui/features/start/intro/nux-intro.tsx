import { latePart } from '#ui/page/late-part.tsx';
import { useNuxIntro } from './use-nux-intro.ts';

const NuxIntroModal = latePart(async () => (await import('./nux-intro-modal.tsx')).NuxIntroModal);

/** Shows new users, once, what the application is for. */
export function NuxIntro() {
  const { isVisible, handleExitStart, handleExitComplete } = useNuxIntro();
  return (
    isVisible && <NuxIntroModal onExitStart={handleExitStart} onExitComplete={handleExitComplete} />
  );
}
