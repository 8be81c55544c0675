/*
 * Draws a button that pins a stack or takes the pin away, depending on its present state. The
 * work, and telling the user of a failure, is left to useToggleStackPin; the button only picks its
 * words and icon from the stack.
 */
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { isStackPinned } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { Pin, Unpin } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useToggleStackPin } from './use-toggle-pin.ts';

/**
 * Children and onClick are taken out because the component sets both itself.
 */
export interface StackPinButtonProps extends Omit<IconButtonProps, 'children' | 'onClick'> {
  stack: Stack;
  /** Names the stack while it is only being made. */
  mutationRequestId?: string | undefined;
  useV2Apis?: boolean;
}

/** Puts a stack before all others of the user, or back among them. */
export function StackPinButton({
  stack,
  mutationRequestId,
  useV2Apis = false,
  ...others
}: StackPinButtonProps) {
  const { t } = useTranslation();
  const toggle = useToggleStackPin(stack, useV2Apis, mutationRequestId);
  const isPinned = isStackPinned(stack);
  const stackName = getStackName(stack);
  // Title, label and icon name what a press will do, not how things stand: a pinned stack shows
  // Unpin. Callers may replace the variant, but the label and the click handler come after their
  // props and win.
  return (
    <Tooltip title={isPinned ? t('unpin_stack') : t('pin_stack')} ariaDescription="">
      <IconButton
        variant="borderless"
        {...others}
        aria-label={
          isPinned
            ? t('unpin_stack_with_name', { stackName })
            : t('pin_stack_with_name', { stackName })
        }
        onClick={() => void toggle()}
      >
        <UIIcon src={isPinned ? Unpin : Pin} />
      </IconButton>
    </Tooltip>
  );
}
StackPinButton.displayName = 'StackPinButton';
