/*
 * Draws the button that opens a stack's menu, and reports when that menu is opened or closed. The
 * rows live in StackMenu, which is imported on demand and rendered only while the wrapper says
 * that there are contents. What a selected row yields is a function, and onSelection calls it, so
 * the rows themselves decide what happens.
 */
import type { Stack } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getStackShareId } from '#stack-model/stack.ts';
import { getStackName } from '#stack-model/stack-summaries.ts';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { More } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import {
  stackMenuCloseEvent,
  stackMenuOpenEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';

const StackMenu = latePart(async () => (await import('./stack-menu.tsx')).StackMenu);

export interface StackOptionsProps {
  /** Undefined while there is none: the menu is empty then. */
  stack: Stack | undefined;
  useV2Apis?: boolean;
  /** Of the button that opens the menu. */
  buttonProps?: Pick<IconButtonProps, 'variant' | 'shape' | 'size' | 'iconSize' | 'className'>;
}

/** Everything that can be done with a whole stack: a button with a menu. */
export function StackOptions({ stack, useV2Apis = false, buttonProps }: StackOptionsProps) {
  const { t } = useTranslation();
  const account = useAccount();
  const report = useStackEventReporter(stack);
  const stackName = getStackName(stack);
  // The order of the spread props matters: buttonProps may replace the default variant and shape,
  // while the trigger's props, the test id, the label and the disabled state come later and win.
  // Without an account the button is drawn but can't be pressed.
  return (
    <Menu.Wrapper<() => unknown>
      prepare={StackMenu.prepare}
      onSelection={(choose) => void choose()}
      onToggle={({ isOpen }) => {
        // Either id is enough for a report. With neither, opening and closing go unreported,
        // though the menu itself works the same.
        if (!stack?.namespace_id && !getStackShareId(stack)) return;
        const build = isOpen ? stackMenuOpenEvent : stackMenuCloseEvent;
        report(build({ actionSurfaceComponent: 'stacks_dropdown' }));
      }}
    >
      {({ getTriggerProps, getContentProps, hasContents }) => (
        <>
          <Tooltip title={t('more')} ariaDescription="">
            <IconButton
              variant="transparent"
              shape="circular"
              {...buttonProps}
              {...getTriggerProps()}
              data-testid="StackOptions"
              aria-label={
                stackName ? t('more_actions_for', { name: stackName }) : t('more_actions_button')
              }
              disabled={!account}
            >
              <UIIcon src={More} />
            </IconButton>
          </Tooltip>
          {hasContents && (
            <StackMenu stack={stack} useV2Apis={useV2Apis} contentProps={getContentProps()} />
          )}
        </>
      )}
    </Menu.Wrapper>
  );
}
StackOptions.displayName = 'StackOptions';
