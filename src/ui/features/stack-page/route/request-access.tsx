/*
 * Lets a signed-in user ask for access to a stack, with an optional message, or leave for another
 * account. A single state leads through the form: sending shows on the button, a failure returns
 * to the form with an alert, and success replaces the form with a confirmation.
 */
import { useState } from 'react';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Email, Lock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Title } from '#ui/design/text/title.tsx';
import { TextArea } from '#ui/design/text-field/text-area.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { signOut } from '#ui/shell/exit/exit-clients.ts';
import * as styles from './route.css.ts';

const log = tagged('StackPage');

/** For somebody who has the link of a stack, but isn't invited. */
export function StackRequestAccess({ shareId }: { shareId: string }) {
  const { t } = useTranslation();
  // The account can be absent, and the translated text below still needs a string to put in.
  const email = useAccount()?.email ?? '';
  const [message, setMessage] = useState('');
  // One value instead of several flags, so that the button can't be loading while an error is
  // shown. Nothing leads out of "sent" except mounting the component anew.
  const [state, setState] = useState<'writing' | 'sending' | 'failed' | 'sent'>('writing');

  async function send() {
    // Also takes away the alert of an earlier failed try.
    setState('sending');
    try {
      // Spaces alone trim to an empty string, which spreads to nothing, so the request then has no
      // message field at all. " Please " is sent as "Please".
      await getp('hvk-api').callApiV2('stacksSendAccessRequestNotification', {
        stack_id: shareId,
        ...(message.trim() && { message: message.trim() }),
      });
      // Logs whether there was a message, not its text.
      log.debugLocal('Request access clicked', { shareId, hasMessage: message.trim() !== '' });
      setState('sent');
    } catch (error) {
      // The message stays in its own state, so the user can press the button again without typing
      // it anew.
      log.errorLocal('Failed to request access', error);
      setState('failed');
    }
  }

  // The role and the live region let a screen reader tell of the success, as the form and its
  // button are gone by then.
  if (state === 'sent') {
    return (
      <section className={styles.notice} role="status" aria-live="polite">
        <span className={styles.sign}>
          <UIIcon src={Email} width={24} height={24} />
        </span>
        <Title tagName="h1" size="small" weightVariant="emphasized">
          {t('stack_request_sent_title')}
        </Title>
        <Text color="subtle">{t('stack_request_sent_message')}</Text>
      </section>
    );
  }
  return (
    <section className={styles.notice}>
      <span className={styles.sign}>
        <UIIcon src={Lock} width={24} height={24} />
      </span>
      <Title tagName="h1" size="small" weightVariant="emphasized">
        {t('stack_request_access_title')}
      </Title>
      <Text color="subtle">
        <TranslatedText
          i18nKey="stack_request_access_message"
          values={{ email }}
          components={{ bold: <b /> }}
        />
      </Text>
      <div className={styles.message}>
        <TextArea
          rows={3}
          size="large"
          aria-label={t('stack_request_access_message_placeholder')}
          placeholder={t('stack_request_access_message_placeholder')}
          value={message}
          onChange={({ currentTarget }) => setMessage(currentTarget.value)}
        />
      </div>
      {state === 'failed' && (
        <Text role="alert" size="small" color="error">
          {t('stack_request_access_error')}
        </Text>
      )}
      <Button
        variant="primary"
        size="large"
        fullWidth
        isLoading={state === 'sending'}
        onClick={() => void send()}
      >
        {t('stack_request_access_button')}
      </Button>
      <Button
        variant="borderless"
        onClick={() => {
          // The click handler doesn't wait for the sign-out, so a rejection has to be caught here
          // or it would go unhandled.
          signOut('user--switch_account').catch((error: unknown) =>
            log.errorRemoteNoPii('The sign-out did not start', error),
          );
        }}
      >
        {t('stack_request_access_switch_account')}
      </Button>
    </section>
  );
}
