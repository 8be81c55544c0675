/*
 * Tells the user that an answer is taking long and offers to stop it; what stopping means is left
 * to the caller.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { useAnnounced } from '#ui/design/announce/use-announced.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Text } from '#ui/design/text/text.tsx';
import * as styles from './conversation-chat-pane.css.ts';

/** The assistant has said nothing for long. Who does nothing goes on waiting. */
export function SlowAnswer({ onStop }: { onStop: () => void }) {
  const { t } = useTranslation();
  // Announces the same text that is shown, for those who can't see it appear below the messages.
  useAnnounced(t('conversation_slow_answer'));
  return (
    <div className={styles.slowAnswer}>
      <Text size="small" color="subtle">
        {t('conversation_slow_answer')}
      </Text>
      <Button variant="opacity" size="small" onClick={onStop}>
        {t('conversation_stop_answer')}
      </Button>
    </div>
  );
}
