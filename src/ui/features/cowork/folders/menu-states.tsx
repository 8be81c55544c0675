import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Refresh } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Menu } from '#ui/design/menu/menu.ts';
import { Spinner } from '#ui/design/progress/spinner.tsx';

/** In a menu whose rows are on their way. */
export function MenuWaiting({ label }: { label: string }) {
  return (
    <Menu.Segment>
      <Menu.Row withLeftAccessory={<Spinner size="xsmall" aria-hidden />}>{label}</Menu.Row>
    </Menu.Segment>
  );
}

/** In a menu without rows. */
export function MenuNote({ children }: { children: ReactNode }) {
  return (
    <Menu.Segment>
      <Menu.Row>{children}</Menu.Row>
    </Menu.Segment>
  );
}

/** In a menu whose rows didn't come. It stays open for another try. */
export function MenuFailure({ text, onRetry }: { text: string; onRetry: () => void }) {
  const { t } = useTranslation();
  return (
    <Menu.Segment>
      <Menu.Row role="alert">{text}</Menu.Row>
      <Menu.Row
        interactive
        withLeftAccessory={<UIIcon src={Refresh} size="small" />}
        onClick={onRetry}
        onKeyDown={(event) => {
          if (event.key !== 'Enter') return;
          event.stopPropagation();
          onRetry();
        }}
      >
        {t('cowork_retry')}
      </Menu.Row>
    </Menu.Segment>
  );
}
