/*
 * Draws the foot of the invite dialog: a help link, a way out and the button that shares. It keeps
 * no state; the parent owns the invitation and learns of clicks through the callbacks.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { sharingArticleUrl } from './help-articles.ts';
import * as styles from './share-stack-modal.css.ts';

export interface InviteFooterProps {
  onCancel: () => void;
  onShare: () => void;
  canShare: boolean;
}

/**
 * When canShare is false just the share button is disabled, so people can still cancel or read the
 * help. The help link is a button with the role of a link, because it opens through
 * openExternalUrl and has no href.
 */
export function InviteFooter({ onCancel, onShare, canShare }: InviteFooterProps) {
  const { t } = useTranslation();
  return (
    <>
      <StylelessButton
        role="link"
        className={styles.helpLink}
        onClick={() => openExternalUrl(sharingArticleUrl())}
      >
        <UIIcon src={Info} width={14} height={14} />
        {t('share_stack_learn_more_banner')}
      </StylelessButton>
      <Button variant="opacity" onClick={onCancel}>
        {t('cancel')}
      </Button>
      <Button variant="primary" disabled={!canShare} onClick={onShare}>
        {t('share')}
      </Button>
    </>
  );
}
