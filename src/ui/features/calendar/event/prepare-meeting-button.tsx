/*
 * Draws the button for a meeting brief from the status it is given, and leaves fetching and
 * opening to the caller's onPrepare.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Sparkles } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import type { MeetingPrepStatus } from '../prep/meeting-prep-states.ts';

export interface PrepareMeetingButtonProps {
  status: MeetingPrepStatus;
  /**
   * Independent of the status: the button can still be clicked while a brief is loading, which
   * leads to it.
   */
  disabled: boolean;
  onPrepare: () => void;
}

/**
 * An error reads like idle, because a click then starts again. A status without a label here would
 * be a type error.
 */
const labels = {
  idle: 'calendar_prep_for_meeting',
  loading: 'calendar_prep_for_meeting_loading',
  streaming: 'calendar_prep_for_meeting_loading',
  done: 'calendar_prep_for_meeting_done',
  error: 'calendar_prep_for_meeting',
} as const satisfies Record<MeetingPrepStatus, string>;

/** Says how far the brief of a meeting is, and leads to it. */
export function PrepareMeetingButton({ status, disabled, onPrepare }: PrepareMeetingButtonProps) {
  const { t } = useTranslation();
  return (
    <Button
      variant="opacity"
      size="small"
      disabled={disabled}
      withIconStart={<UIIcon src={Sparkles} size="small" />}
      onClick={onPrepare}
    >
      {t(labels[status])}
    </Button>
  );
}
