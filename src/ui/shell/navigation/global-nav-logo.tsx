/*
 * Renders the product glyph beside a translated text in one button; a click sends the router to
 * `/`, the same path as the home row of the navigation.
 */
import { useNavigate } from 'react-router';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ProductGlyph } from '#ui/icons/product-glyph.tsx';
import * as styles from './global-navigation.css.ts';

/** Says whose window it is, and leads to where it begins. */
export function GlobalNavLogo() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    <StylelessButton className={styles.globalNavLogoParent} onClick={() => void navigate('/')}>
      <ProductGlyph size={20} /> {t('vesk')}
    </StylelessButton>
  );
}
