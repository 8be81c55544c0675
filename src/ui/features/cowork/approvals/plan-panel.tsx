import { useTranslation } from '#i18n/use-translation.ts';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { planElementId } from '../items/messages.tsx';
import { PanelButton } from './panel-button.tsx';
import { SelectionsPanel } from './selections-panel.tsx';

export interface PlanPanelProps {
  planId: string;
  onStart: () => void;
  /** Puts the panel away, as the user wants to talk about it. */
  onDismiss: () => void;
  /** What the user wants changed in the plan. */
  wish: string;
  onWish: (text: string) => void;
  onModify: () => void;
  isInterrupting: boolean;
}

/** Asks what to do with the plan that the agent proposes. */
export function PlanPanel({
  planId,
  onStart,
  onDismiss,
  wish,
  onWish,
  onModify,
  isInterrupting,
}: PlanPanelProps) {
  const { t } = useTranslation();
  const start = t('cowork_plan_approval_start');
  return (
    <SelectionsPanel
      title={t('cowork_plan_approval_header')}
      questionKey={planId}
      isInterrupting={isInterrupting}
      options={[
        { label: start, describedBy: planElementId(planId) },
        { label: t('cowork_plan_approval_chat_more') },
      ]}
      onChoose={(label) => (label === start ? onStart() : onDismiss())}
      ownAnswer={{
        placeholder: t('cowork_plan_approval_modify_placeholder'),
        value: wish,
        onChange: onWish,
        onSubmit: onModify,
      }}
      controls={
        <PanelButton icon={Close} label={t('cowork_user_input_dismiss')} onClick={onDismiss} />
      }
    />
  );
}
