import { type QueryKey, useQueryClient } from '@tanstack/react-query';
import { useCallback } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { tagged } from '#runtime/logging/logger.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

export interface Choice<Value> {
  /** The key under which the page's cache has the choice. */
  queryKey: QueryKey;
  value: Value;
  /** Stores the choice. It doesn't tell whether that has worked. */
  save: () => Promise<void>;
  load: () => Promise<Value>;
}

const log = tagged('chat-pickers');

/**
 * Shows a choice at once and keeps it for all chats. When it can't be kept, the old one is back and the
 * user learns of it: otherwise another model than the one on the screen would answer after a restart.
 */
export function useKeepChoice(): <Value>(choice: Choice<Value>) => Promise<void> {
  const client = useQueryClient();
  const { t } = useTranslation();
  return useCallback(
    async ({ queryKey, value, save, load }) => {
      const before = client.getQueryData<typeof value>(queryKey);
      // An answer that is under way was given before the choice.
      void client.cancelQueries({ queryKey });
      client.setQueryData(queryKey, value);
      let kept: typeof value | undefined = before;
      try {
        await save();
        kept = await load();
      } catch (error) {
        log.warnRemoteNoPii('A choice could not be kept', error);
      }
      const hasChosenAgain = client.getQueryData(queryKey) !== value;
      if ((kept || null) === (value || null) || hasChosenAgain) return;
      client.setQueryData(queryKey, kept ?? null);
      showSnackbar({ title: t('compare_mode_error_default') });
    },
    [client, t],
  );
}
