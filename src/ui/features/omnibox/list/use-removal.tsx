import { useCallback } from 'react';
import { t } from '#i18n/i18n.ts';
import { getp } from '#mesh/services.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import { noteUsedDemoSuggestion } from '../launch/demo-suggestions-used.ts';
import type { Typeahead } from '../search/use-typeahead.ts';

type Remove = (row: TypeaheadResult) => void;

/** How the user gets rid of a row; undefined for rows that come from elsewhere. */
export function useRemoval({ search }: Pick<Typeahead, 'search'>) {
  return useCallback(
    ({ type }: TypeaheadResult): Remove | undefined => {
      const removing = async (removal: Promise<unknown>) => {
        try {
          await removal;
        } catch (error) {
          reportNonFatalError(ensureErrorObject(error), t('something_went_wrong'), {
            feature: 'omnibox',
          });
        } finally {
          search.reload();
        }
      };
      if (type === 'previous-query') {
        return (row) => void removing(forgetQuery(row));
      }
      if (type === 'recent-chat') {
        return (row) => askToDeleteChat(() => void removing(deleteChat(row)));
      }
      return undefined;
    },
    [search],
  );
}

async function forgetQuery(row: TypeaheadResult): Promise<void> {
  if (row.type === 'previous-query') await getp('typeahead-search').remove(row.result);
}

async function deleteChat(row: TypeaheadResult): Promise<void> {
  if (row.type !== 'recent-chat') return;
  const { serverConversationId = row.uuid, title } = row.result;
  await getp('conversation').deleteConversations([serverConversationId]);
  await getp('query-suggestions').markQuerySuggestionAsUsed(title);
  await noteUsedDemoSuggestion(row.uuid, title);
}

/** The whole conversation goes, not only the row. */
function askToDeleteChat(onConfirm: () => void): void {
  const question = {
    title: t('confirm_delete_chat_title'),
    description: t('confirm_delete_chat_body'),
  };
  askBeforeDeletion(question, onConfirm);
}
