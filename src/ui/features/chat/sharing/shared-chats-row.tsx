/*
 * Renders the settings row that opens the dialog of shared links, from the row itself as well as
 * from its button, and renders nothing while the sharing feature is off.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { ButtonRow } from '#ui/features/settings/entry.ts';
import { useFeatureEnabled } from '#ui/page/flags/use-feature.ts';
import { showSharedChats } from './shared-chats-dialog.tsx';

/** In the settings: the links that the user has given away. */
export function Row() {
  const { t } = useTranslation();
  const isEnabled = useFeatureEnabled('vesk_assist_2025_01_16_share_conversation', false);
  // Must stay below the hooks, which have to run in the same order whether or not the flag is on.
  if (!isEnabled) return null;
  return (
    <ButtonRow
      label={t('settings_shared_chats')}
      subtitle={t('settings_shared_chats_subtitle')}
      onClick={showSharedChats}
      actions={
        <Button variant="transparent" size="small" onClick={showSharedChats}>
          {t('settings_shared_chats_manage')}
        </Button>
      }
    />
  );
}
