/*
 * Tells the user that a shared chat can't be found, and offers two ways on: reporting it through
 * the feedback form, or going back to the start page. The report link stands inside the translated
 * sentence, so each translation decides where it goes: `reportLink` must keep the name that the
 * texts use for it.
 */
import { useNavigate } from 'react-router';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Link } from '#ui/design/text/link.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { openFeedback } from '#ui/shell/feedback/open-feedback.tsx';

/** The chat was deleted or is no longer shared. */
export function ChatNotFound() {
  const { t } = useTranslation();
  const navigate = useNavigate();
  return (
    <>
      <Title tagName="h1" size="small" weightVariant="emphasized">
        {t('shared_chat_not_found_title')}
      </Title>
      <Text color="subtle">
        <TranslatedText
          i18nKey="shared_chat_not_found_body"
          components={{ reportLink: <Link href={() => openFeedback()} /> }}
        />
      </Text>
      <Button variant="outline" onClick={() => void navigate('/')}>
        {t('shared_chat_not_found_go_home')}
      </Button>
    </>
  );
}
