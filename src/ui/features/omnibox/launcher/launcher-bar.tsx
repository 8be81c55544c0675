import type { ReactNode } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { visuallyHidden } from '#ui/design/element/visually-hidden.css.ts';
import { OmniboxField } from '../field/omnibox-field.tsx';
import { OpenPersistentWindowButton } from '../field/open-persistent-window-button.tsx';
import type { Omnibox } from '../use-omnibox.ts';
import * as styles from './launcher-bar.css.ts';

export interface LauncherBarProps {
  omnibox: Omnibox;
  /** The main window opens with what is shown here. */
  maintainUrl?: boolean;
  /** Before the way to the main window, such as the button for dictation. */
  children?: ReactNode;
}

/** The upper end of the launcher. */
export function LauncherBar({ omnibox, maintainUrl = false, children }: LauncherBarProps) {
  const { t } = useTranslation();
  return (
    <div className={styles.bar}>
      <h1 className={visuallyHidden}>{t('search')}</h1>
      <OmniboxField
        omnibox={omnibox}
        className={styles.field}
        placeholder={t('omnibox_mode_find_anything')}
      />
      {children}
      <OpenPersistentWindowButton maintainUrl={maintainUrl} />
    </div>
  );
}
