import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { useMeetingPrepTuning } from './use-meeting-prep-tuning.ts';

/** Whether briefs can be made: not before it is known what the user wants in them, where that can be said. */
export function usePrepReadiness() {
  const isTuningOn = useFeatureEnabled('vesk_growth_2026_05_22_meeting_prep_tuning');
  const { tuningPrompt, hydrated, hasFailed } = useMeetingPrepTuning();
  return {
    isTuningOn,
    isReady: !isTuningOn || hydrated || hasFailed,
    customPrompt: isTuningOn ? tuningPrompt : '',
  };
}
