import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import { exitApp } from '../exit/exit-clients.ts';
import { useLauncherEscape } from '../use-launcher-escape.ts';
import * as styles from './launcher-sign-in.css.ts';

const log = tagged('launcher-sign-in');

/** The launcher while nobody is signed in: the way to the sign-in, which is in the main window. */
export function LauncherSignIn() {
  const { t } = useTranslation();
  useLauncherEscape();
  const signIn = async () => {
    const windows = getp('pelloc-window');
    await windows.hide('pelloc-launcher', 'lost_focus');
    await windows.show('pelloc-persistent', 'launcher_sign_in');
  };
  return (
    <main className={styles.panel}>
      <ProductGlyph size={48} />
      <Title tagName="h1" size="small" weightVariant="emphasized">
        {t('popup_login_title')}
      </Title>
      <Text color="subtle">{t('splash_page_subtitle')}</Text>
      <div className={styles.actions}>
        <Button variant="opacity" onClick={() => void exitApp('quit')}>
          {t('quit_vesk')}
        </Button>
        <Button
          variant="primary"
          autoFocus
          onClick={() =>
            void signIn().catch((error: unknown) =>
              log.errorRemoteNoPii('The sign-in page did not come up', error),
            )
          }
        >
          {t('sign_in')}
        </Button>
      </div>
    </main>
  );
}
