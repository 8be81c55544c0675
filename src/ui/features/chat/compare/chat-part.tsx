/*
 * Puts the compare control among the buttons below the text field, only while its feature flag is
 * on; the control's module is imported separately through `latePart`.
 */
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { latePart } from '#ui/page/late-part.tsx';
import type { ChatPart } from '../chat-part.ts';

const CompareControl = latePart(async () => (await import('./compare-control.tsx')).CompareControl);

function OfferedControl() {
  const isOffered = useFeatureEnabled('vesk_2025_12_10_compare_mode_menu');
  return isOffered && <CompareControl />;
}

/** Two answers to one question. */
const part: ChatPart = {
  inputControls: [{ id: 'compare-mode', order: 20, Component: OfferedControl }],
};

export default part;
