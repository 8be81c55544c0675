/*
 * Shows the two modes as segments, each with a tooltip. The choice lives with the caller: the mode
 * prop says which segment is selected, and a selection is only reported through onModeChange. What
 * the control reports is narrowed on the way: "plan" stays "plan" and any other value becomes
 * "default", so the caller gets nothing but these two.
 */
import type { CoworkMode } from '#api/cowork-protocol/client-requests.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';

export interface ModeToggleProps {
  mode: CoworkMode;
  onModeChange: (mode: CoworkMode) => void;
}

/** Whether the agent shows a plan first, or does at once what it is told. */
export function ModeToggle({ mode, onModeChange }: ModeToggleProps) {
  const { t } = useTranslation();
  return (
    <SegmentedControl
      aria-label={t('cowork_plan_agent_mode_toggle_aria')}
      selectedValue={mode}
      onSelection={(value) => onModeChange(value === 'plan' ? 'plan' : 'default')}
    >
      <Tooltip title={t('cowork_plan_mode_tooltip')}>
        <SegmentedControl.Option value="plan">
          {t('cowork_plan_mode_label')}
        </SegmentedControl.Option>
      </Tooltip>
      <Tooltip title={t('cowork_agent_mode_tooltip')}>
        <SegmentedControl.Option value="default">
          {t('cowork_agent_mode_label')}
        </SegmentedControl.Option>
      </Tooltip>
    </SegmentedControl>
  );
}
