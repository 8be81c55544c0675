import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { More } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { DropdownMenu } from '#ui/design/menu/dropdown-menu.tsx';
import { DisconnectDialog } from './disconnect-dialog.tsx';
import * as styles from './rows.css.ts';

export interface ConnectionActionsMenuProps {
  /** The name of the app. */
  label: string;
  /** Disconnecting then removes only the user's own part of the connection. */
  isFederatedConnector: boolean;
  /** Can only be reached with the keyboard: what shows in its place is enough for the others. */
  isQuiet?: boolean;
  onDisconnect: () => void;
  onMenuClose?: (() => void) | undefined;
}

/** What else can be done with a connection. */
export function ConnectionActionsMenu({
  label,
  isFederatedConnector,
  isQuiet = false,
  onDisconnect,
  onMenuClose,
}: ConnectionActionsMenuProps) {
  const { t } = useTranslation();
  const [isAsking, setAsking] = useState(false);
  const action = isFederatedConnector ? t('disconnect_private') : t('disconnect');
  return (
    <span className={isQuiet ? styles.untilFocused : undefined}>
      <DropdownMenu
        minWidth={180}
        onToggle={(isOpen) => !isOpen && onMenuClose?.()}
        anchor={
          <IconButton variant="borderless" aria-label={t('more_actions_for', { name: label })}>
            <UIIcon src={More} />
          </IconButton>
        }
        config={{
          sections: [
            [
              {
                key: 'disconnect',
                title: action,
                tone: 'destructive',
                onClick: () => setAsking(true),
              },
            ],
          ],
        }}
      />
      <DisconnectDialog
        isOpen={isAsking}
        appName={label}
        action={action}
        onDisconnect={onDisconnect}
        onClose={() => setAsking(false)}
      />
    </span>
  );
}
