/*
 * Renders a sentence that the caller supplies, with the share sign before it and a link to a help
 * article right after it in the same run of text. The sentence comes in ready to show; only the
 * label of the link is translated here. The article's address is worked out at the click.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Share } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { sharingArticleUrl } from './help-articles.ts';
import * as styles from './share-stack-modal.css.ts';

/** What people can see who get a stack. It is there every time, so only its sign warns. */
export function SharingDisclaimerBanner({ text }: { text: string }) {
  const { t } = useTranslation();
  return (
    <p className={styles.disclaimer}>
      <span className={styles.disclaimerSign}>
        <UIIcon src={Share} size="small" />
      </span>
      <span>
        {text}{' '}
        <StylelessButton
          role="link"
          className={styles.inlineLink}
          onClick={() => openExternalUrl(sharingArticleUrl())}
        >
          {t('learn_more')}
        </StylelessButton>
      </span>
    </p>
  );
}
