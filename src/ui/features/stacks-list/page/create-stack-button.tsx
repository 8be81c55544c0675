/*
 * Draws the button for a new stack as text or, on a very small breakpoint, as an icon. Both forms
 * share their look, test id and click handler.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { useIsXsmallBreakpoint } from '#ui/design/breakpoints/content-breakpoint.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useStartNewStack } from '../new/use-start-new-stack.ts';

/** Where there is little room it is a sign. */
export function CreateStackButton() {
  const { t } = useTranslation();
  const isSmall = useIsXsmallBreakpoint();
  const startNewStack = useStartNewStack();
  const shared = {
    variant: 'primary',
    'data-testid': 'CreateStack',
    // `false` tells the event that the click didn't come from the empty state, which passes
    // `true`.
    onClick: () => startNewStack('create_stack_button_card', 'stacks_page', false),
  } as const;
  if (!isSmall) return <Button {...shared}>{t('create_stack')}</Button>;
  // An icon has no text to read out, so the label is given as tooltip and as `aria-label`.
  return (
    <Tooltip title={t('create_stack')}>
      <IconButton {...shared} aria-label={t('create_stack')}>
        <UIIcon src={Plus} />
      </IconButton>
    </Tooltip>
  );
}
