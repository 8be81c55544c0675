/*
 * Draws the button of a step from its action and its entry in stepLooks. A completed step gets a
 * disabled button, whatever its looks; otherwise it is a chip or a primary button, both calling
 * the action's onCtaClick.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { type ChecklistStep, stepLooks } from './checklist-steps.ts';

/** Does the step, or leads to where it is done. */
export function ChecklistCtaButton({ step: { id, action } }: { step: ChecklistStep }) {
  const { t } = useTranslation();
  const { ctaKey, icon, isChip } = stepLooks[id];
  if (action.isCompleted)
    return (
      <Button variant="opacity" disabled withIconStart={<UIIcon src={Check} size="small" />}>
        {t('setup_checklist_item_completed')}
      </Button>
    );
  // With || an empty label also falls back to the step's own text, which matters for the draft
  // step while it has no prompt to offer.
  const label = action.ctaLabel || t(ctaKey);
  if (isChip)
    return (
      <Chip onClick={action.onCtaClick}>
        {icon && (
          <Chip.IconAccessory>
            <UIIcon src={icon} size="small" />
          </Chip.IconAccessory>
        )}
        <Chip.Content>{label}</Chip.Content>
      </Chip>
    );
  // The spread leaves the icon property out altogether when the step has none.
  return (
    <Button
      variant="primary"
      onClick={action.onCtaClick}
      {...(icon && { withIconStart: <UIIcon src={icon} size="small" /> })}
    >
      {label}
    </Button>
  );
}
