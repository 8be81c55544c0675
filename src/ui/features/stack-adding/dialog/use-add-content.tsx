/*
 * Runs one addition at a time and lets the caller wait for its start. When addContent asks about
 * duplicate links, the hook puts the question into state and hands addContent a promise, which the
 * buttons of the dialog settle. The caller has to render the returned question, or that promise
 * stays open and the addition never goes on.
 */
import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import {
  type EditedStack,
  useSectionSortKeysEnabled,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { addContent, type ContentAdditionStart } from '../content/add-content.ts';
import type { ContentItem } from '../content/content-item.ts';
import * as styles from './add-dialog.css.ts';

type Started = Extract<ContentAdditionStart, { status: 'started' }>;

/** Adds to a stack from a dialog, which draws the question about links that are there already. */
export function useAddContent(edited: EditedStack, sectionId: string | undefined) {
  const { t } = useTranslation();
  const useV2 = useStacksV2Apis();
  const hasSortKeys = useSectionSortKeysEnabled();
  const [isAdding, setIsAdding] = useState(false);
  // A ref next to the state, because it changes at once: a second press before the next render
  // would still see isAdding as false.
  const isUnderWay = useRef(false);
  // Set only while a question is open; answer settles the promise that addContent is waiting for.
  const [duplicates, setDuplicates] = useState<{
    urls: readonly string[];
    answer: (isConfirmed: boolean) => void;
  }>();

  /** Undefined when nothing was added: then the choice is still there. */
  async function add(content: readonly ContentItem[]): Promise<Started | undefined> {
    if (isUnderWay.current) return undefined;
    isUnderWay.current = true;
    setIsAdding(true);
    try {
      const start = await addContent({
        ...{ edited, sectionId, content, useV2, hasSortKeys },
        confirmDuplicates: (urls) =>
          new Promise((resolve) => {
            // Closes the question first, then lets addContent continue with the answer.
            const answer = (isConfirmed: boolean) => {
              setDuplicates(undefined);
              resolve(isConfirmed);
            };
            setDuplicates({ urls, answer });
          }),
      });
      // Any other status becomes undefined, the same as a call during a running addition. Errors
      // aren't caught here and reach the caller.
      return start.status === 'started' ? start : undefined;
    } finally {
      // Runs after a failure too, so that the user can try again.
      isUnderWay.current = false;
      setIsAdding(false);
    }
  }

  const question = duplicates && (
    <ConfirmationDialog
      isOpen
      title={t('stack_item_already_exists')}
      description={
        <>
          {t('stack_item_already_exists_warning_modal_body')}
          {duplicates.urls.map((url) => (
            <span key={url} className={styles.duplicates}>
              {url}
            </span>
          ))}
        </>
      }
      primaryButtonText={t('add')}
      onPrimaryButtonClick={() => duplicates.answer(true)}
      secondaryButtonText={t('cancel')}
      onSecondaryButtonClick={() => duplicates.answer(false)}
    />
  );
  return { add, isAdding, question };
}
