/*
 * Draws the button that starts the sharing of one stack, either labelled or as a bare icon. A
 * click runs beginShareFlow from useShareStackFlow, and the dialog which that hook hands back is
 * drawn right beside the button, so a caller has nothing else to place.
 */
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { Button, type ButtonProps } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Share } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useShareStackFlow } from './use-share-stack-flow.tsx';

export interface ShareStackButtonProps
  extends Omit<ButtonProps, 'children' | 'onClick' | 'tone' | 'withIconStart'> {
  stack: Stack;
  tooltip?: string;
  /** Shows the icon alone, without a text. */
  useIconButton?: boolean;
  useV2Apis?: boolean;
}

/** Opens the dialog in which a stack is shared. */
export function ShareStackButton({
  stack,
  tooltip,
  useIconButton = false,
  useV2Apis = false,
  variant = useIconButton ? 'borderless' : 'primary',
  ...others
}: ShareStackButtonProps) {
  const { t } = useTranslation();
  const { beginShareFlow, shareModalJsx } = useShareStackFlow(stack, useV2Apis);
  // Used by both forms. The label, test id and click handler stand after the caller's props and
  // win over props of the same name. The label names the stack, so the bare icon can still be told
  // apart by a screen reader.
  const button = {
    ...others,
    variant,
    'aria-label': t('share_stack_with_name', { stackName: getStackName(stack) }),
    'data-testid': 'ShareStack',
    onClick: beginShareFlow,
  };
  return (
    <>
      <Tooltip title={tooltip} isDisabled={!tooltip} ariaDescription="">
        {useIconButton ? (
          <IconButton {...button}>
            <UIIcon src={Share} />
          </IconButton>
        ) : (
          <Button {...button} withIconStart={<UIIcon src={Share} />}>
            {t('share')}
          </Button>
        )}
      </Tooltip>
      {shareModalJsx}
    </>
  );
}
ShareStackButton.displayName = 'ShareStackButton';
