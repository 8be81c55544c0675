/*
 * Starts an addition, closes the dialog once it has started, and does the reporting when it is
 * done. The question about duplicates is kept in state while addContent waits for its answer, so
 * the caller has to render it. If the addition doesn't start or throws, the dialog stays open with
 * the choice in it. Events and the onAdded callback come from a continuation that doesn't depend
 * on the dialog still being there.
 */
import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import {
  type EditedStack,
  stackDetails,
  stackLinkAddEvent,
  useSectionSortKeysEnabled,
  useStackEventReporter,
  useStacksV2Apis,
} from '#ui/features/stacks/entry.ts';
import { noteAddedItems } from '../add/note-added-items.ts';
import { addContent } from '../content/add-content.ts';
import type { ContentItem } from '../content/content-item.ts';
import * as styles from './add-dialog.css.ts';

export interface AddContentOptions {
  /**
   * Supplies the target of the addition, and also the stack and session id for the events.
   */
  edited: EditedStack;
  /** The section that gets the content. The default section when absent. */
  sectionId?: string | undefined;
  /** When something is in the stack that wasn't there before. The dialog may be gone by then. */
  onAdded?: (() => void) | undefined;
  /** Takes the dialog away. */
  onClose: () => void;
}

/**
 * Adds to a stack from a dialog, which draws the question about links that are there already. The dialog
 * goes as soon as nothing can be lost any more.
 *
 * @param op what the user is doing, in reports of failures.
 */
export function useAddSelectedContentToStack(
  { edited, sectionId, onAdded, onClose }: AddContentOptions,
  op: 'addLinksToStackAppend' | 'addSelectedContentToStackAppend',
) {
  const { t } = useTranslation();
  const useV2 = useStacksV2Apis();
  const hasSortKeys = useSectionSortKeysEnabled();
  const [isAdding, setIsAdding] = useState(false);
  // Blocks a second call at once, whereas isAdding changes only with the next render.
  const isUnderWay = useRef(false);
  const report = useStackEventReporter(edited.stack);
  // The open question together with the function that settles its promise; undefined when nothing
  // is asked.
  const [duplicates, setDuplicates] = useState<{
    urls: readonly string[];
    answer: (isConfirmed: boolean) => void;
  }>();

  async function add(content: readonly ContentItem[]): Promise<void> {
    if (isUnderWay.current) return;
    isUnderWay.current = true;
    setIsAdding(true);
    // Read before anything is added, so that the events carry the former size. Without cached
    // details the size counts as 0.
    const detail = stackDetails.getStackPreviewCacheData(edited.stack?.sharing_id ?? '');
    const stackSize = detail?.items.length ?? 0;
    try {
      const start = await addContent({
        edited,
        sectionId,
        content,
        useV2,
        hasSortKeys,
        repairOp: op,
        // Called by addContent, which stays suspended on this promise until a button is pressed.
        confirmDuplicates: (urls) =>
          new Promise((resolve) => {
            const answer = (isConfirmed: boolean) => {
              setDuplicates(undefined);
              resolve(isConfirmed);
            };
            setDuplicates({ urls, answer });
          }),
      });
      // Leaves before onClose, so the dialog and the choice remain. The finally block still runs.
      if (start.status !== 'started') return;
      // Not awaited, so closing doesn't wait for the end of the addition. The content and the size
      // are passed along as they were at the start.
      void start.done.then(({ itemsAdded }) => noteAddition(content, itemsAdded, stackSize));
      onClose();
    } catch (error) {
      // Covers what fails up to the start, and onClose isn't reached then. The op given to the
      // hook goes to addContent as repairOp and isn't used here.
      reportNonFatalError(ensureErrorObject(error), t('failed_to_update_stack'));
    } finally {
      // Reached on success, refusal and failure alike, which makes the next call possible.
      isUnderWay.current = false;
      setIsAdding(false);
    }
  }

  // Runs once the addition is done, possibly long after the dialog closed.
  function noteAddition(content: readonly ContentItem[], itemsAdded: number, stackSize: number) {
    // One event for each item, each with the total: three items give three events with
    // numberOfLinks 3. Only typed addresses carry the link type.
    for (const { origin } of content) {
      report(
        stackLinkAddEvent({
          featureLine: 'stacks',
          numberOfLinks: content.length,
          stackSize,
          stackSectionId: sectionId,
          createStackSessionId: edited.sessionId,
          ...(origin.type === 'address' && { veskNewLinkType: 'manually_entered' }),
        }),
      );
    }
    // Events are already sent at this point; the callback and the note need at least one item that
    // was really added.
    if (itemsAdded === 0) return;
    onAdded?.();
    noteAddedItems();
  }

  // Cancel answers false rather than just hiding the dialog, since addContent would otherwise wait
  // forever.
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
