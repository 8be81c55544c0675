/*
 * Gives each row a function that removes it, or none if its kind has no removal. Where the kind
 * has a question, the removal starts only after the user confirms.
 */
import { useCallback } from 'react';
import { t } from '#i18n/i18n.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import type { TypeaheadResult } from '#typeahead/model.ts';
import { askBeforeDeletion } from '#ui/page/ask-before-deletion.tsx';
import { kindOf } from '../kinds/row-kinds.ts';
import type { Typeahead } from '../search/use-typeahead.ts';

type Remove = (row: TypeaheadResult) => void;

/** How the user gets rid of a row; undefined for rows that come from elsewhere. */
export function useRemoval({ search }: Pick<Typeahead, 'search'>) {
  return useCallback(
    (row: TypeaheadResult): Remove | undefined => {
      // Never rejects because of a failed removal, so callers may drop the promise. The reload
      // comes after success and failure alike, to show what is really there.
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
      const { remove, removalQuestion } = kindOf(row);
      if (!remove) return undefined;
      if (!removalQuestion) return (removed) => void removing(remove(removed));
      // The question is made when the user asks for the removal, not when the row is drawn.
      return (removed) =>
        askBeforeDeletion(removalQuestion(), () => void removing(remove(removed)));
    },
    [search],
  );
}
