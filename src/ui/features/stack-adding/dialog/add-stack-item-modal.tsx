/*
 * Searches for content, collects it and adds it to a stack in one go. The field feeds
 * useDialogSearch; the tray shows what that finds or, while nothing is looked for, what was
 * chosen. Toggled rows, pasted links and files that were dropped, pasted or uploaded all end up in
 * `selected`, which finish hands to useAddSelectedContentToStack as a whole. The rows are worked
 * from the field, which keeps the focus while activeIndex moves through them.
 */
import { useCallback, useEffect, useId, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { buildSettings } from '#runtime/build-settings.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Close, Info, Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { SharingDisclaimerBanner } from '#ui/features/stack-sharing/entry.ts';
import {
  type StackEventBuilder,
  stackContentAddEvent,
  stackSearchClickEvent,
  stackSearchEndEvent,
  stacksActionEvent,
  useStackEventReporter,
} from '#ui/features/stacks/entry.ts';
import {
  addressesToItems,
  type ContentItem,
  folderExploreTarget,
} from '../content/content-item.ts';
import { looseFiles } from '../files/dropped-files.ts';
import { DuplicatePickerModal } from '../files/duplicate-picker-modal.tsx';
import { usePastedPictures } from '../files/pasted-pictures.ts';
import { UploadMenu } from '../files/upload-menu.tsx';
import { useDroppedFileResolution } from '../files/use-dropped-file-resolution.ts';
import { useWaitingFiles } from '../files/waiting-files.ts';
import { WithFileDropZone } from '../files/with-file-drop-zone.tsx';
import * as styles from './add-dialog.css.ts';
import { ChangingSubtitle } from './changing-subtitle.tsx';
import { FilterMenu } from './filter-menu.tsx';
import { ResultTray } from './result-tray.tsx';
import {
  type AddContentOptions,
  useAddSelectedContentToStack,
} from './use-add-selected-content-to-stack.tsx';
import { useDialogSearch } from './use-dialog-search.ts';
import { dialogSurface, useResultImpressions } from './use-result-impressions.ts';

const surface = { ...dialogSurface, veskActionSurface: 'stack_details_page' };

/** Collects things for a stack: found ones, links and files. They are added all at once. */
export function AddStackItemModal(options: AddContentOptions) {
  const { edited, onClose } = options;
  const { t } = useTranslation();
  const listId = useId();
  const fieldRef = useRef<HTMLDivElement>(null);
  const search = useDialogSearch();
  const { text, typed, filters, folders, address, everywhere, explore, resetSearch } = search;
  // The innermost folder that is open, or undefined while none is.
  const folder = folders.at(-1);
  const [selected, setSelected] = useState<readonly ContentItem[]>([]);
  const [activeIndex, setActiveIndex] = useState(0);
  const { add, isAdding, question } = useAddSelectedContentToStack(
    options,
    'addSelectedContentToStackAppend',
  );
  const report = useStackEventReporter(edited.stack);
  const reportShown = useResultImpressions(edited.stack);
  // Appends what isn't chosen yet, by id: [b, c] joined to [a, b] gives [a, b, c]. It works on the
  // state as it is at that moment, because files are handed over after a wait, when the `selected`
  // of an earlier render may be outdated.
  const select = useCallback((content: readonly ContentItem[]) => {
    setSelected((before) => {
      const known = new Set(before.map(({ id }) => id));
      return [...before, ...content.filter(({ id }) => !known.has(id))];
    });
  }, []);
  const intake = useDroppedFileResolution(
    edited.stack?.stack_data?.name || t('untitled_stack'),
    useCallback(
      (content) => {
        select(content);
        // Now everything that was chosen shows.
        resetSearch();
      },
      [select, resetSearch],
    ),
  );
  // Each phase but "idle" counts, the question about duplicates too. Meanwhile nothing can be
  // added, and closing the dialog asks first.
  const isProcessing = intake.state.phase !== 'idle';
  const [isLeaving, setIsLeaving] = useState(false);
  useWaitingFiles(intake.take);
  const readPictures = usePastedPictures();
  const reportSearch = (event: StackEventBuilder, more: object = {}) =>
    report(event({ ...surface, ...more }));

  // Only a missing `found` brings up the choice. A search that found nothing gives an empty list,
  // which stays empty here.
  const shown = search.found ?? selected;
  // The index may lie beyond the end once there are fewer rows, so it is capped: index 4 with
  // three rows takes the last, at 2. Without rows the position is -1 and nothing is active.
  const active = shown[Math.min(activeIndex, shown.length - 1)];
  /** A link that was typed and nothing else is what the user wants to add. */
  const chosen = selected.length === 0 && address ? [address] : selected;
  const isSelected = (item: ContentItem) => selected.some(({ id }) => id === item.id);

  /** Enter was pressed while the rows were still those of an earlier text. */
  const earlyChoice = useRef<{ text: string; id: string | undefined }>(undefined);
  // The results can lag behind the field: with "cold" typed and the query still "col", the rows
  // answer the earlier text.
  const isAnswered = everywhere.query === text.trim();
  // biome-ignore lint/correctness/useExhaustiveDependencies: only an answer settles it.
  useEffect(() => {
    // Makes up for an Enter that came too early. Say it was pressed at "cold" while the rows were
    // those of "col": once the answer to "cold" is there, the row that was active then is chosen
    // if it is still among the results, and otherwise the first. If the text has changed since,
    // the press is forgotten.
    const { text: meant, id } = earlyChoice.current ?? {};
    if (meant === undefined || (meant === text && !isAnswered)) return;
    const [first] = everywhere.results;
    // No rows yet is no final answer while the search still runs, so the press is kept for the
    // next change.
    if (meant === text && !first && everywhere.status === 'searching') return;
    // Cleared before the item is toggled, so that a later run of this effect can't act on the same
    // press again.
    earlyChoice.current = undefined;
    const item = everywhere.results.find((result) => result.id === id) ?? first;
    // The item may have been chosen by other means since, and toggling would then take it out.
    if (meant === text && item && !isSelected(item)) toggle(item);
  }, [everywhere, text]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: another question has other answers.
  useEffect(() => setActiveIndex(0), [typed, folder, filters]);

  // Takes a chosen item out and adds one that isn't chosen. Only adding is reported.
  function toggle(item: ContentItem) {
    if (isSelected(item)) {
      setSelected(selected.filter(({ id }) => id !== item.id));
      return;
    }
    select([item]);
    reportSearch(stacksActionEvent, { stacksAction: 'select_stack_search_result' });
  }

  function finish(content: readonly ContentItem[]) {
    // The button is disabled in these cases too, but Enter in the field comes here without it.
    if (content.length === 0 || isAdding || isProcessing) return;
    reportSearch(stackContentAddEvent, { stackContentCount: content.length });
    void add(content);
  }

  /** The field has all keys: what was pressed instead may be gone. */
  function focusField() {
    fieldRef.current?.querySelector('input')?.focus();
  }

  function clear(endReason: 'query_manually_cleared' | 'esc_pressed') {
    reportSearch(stackSearchEndEvent, { endReason });
    resetSearch();
    focusField();
  }

  function handleKeys(event: React.KeyboardEvent<HTMLInputElement>) {
    // While an input method is composing a character, Enter and the arrows belong to it.
    if (event.nativeEvent.isComposing) return;
    // Keys without a step here keep their usual effect. ArrowRight, Backspace and Escape get one
    // below only where it applies, so that otherwise they move the caret, delete or go on to the
    // elements around the field.
    const steps: Record<string, () => void> = {
      ArrowDown: () => setActiveIndex((index) => Math.min(index + 1, shown.length - 1)),
      ArrowUp: () => setActiveIndex((index) => Math.max(index - 1, 0)),
      Enter() {
        // What was chosen already has nothing left but to be added.
        const isSettled = active ? isSelected(active) : !typed.trim();
        // With Ctrl or Cmd, Enter adds the choice at once, even if the active row isn't part of
        // it.
        if (event.ctrlKey || event.metaKey || isSettled) finish(chosen);
        else if (active && (folder || active === address || isAnswered)) toggle(active);
        else if (!folder) earlyChoice.current = { text, id: active?.id };
      },
    };
    // Before the end of the text ArrowRight still has to move the caret, so it opens a folder only
    // from behind the last character.
    if (active && folderExploreTarget(active) && isAtEnd(event.currentTarget)) {
      steps.ArrowRight = () => explore(active);
    }
    // In an empty field Backspace goes up one folder: from Plans > Older to Plans, and from Plans
    // to none.
    if (folder && !typed) steps.Backspace = () => search.goTo(folders.slice(0, -1));
    if (text || folder) steps.Escape = () => clear('esc_pressed');
    const step = steps[event.key];
    if (!step) return;
    event.preventDefault();
    // Keeps an Escape that clears the search from also reaching handlers further out.
    event.stopPropagation();
    step();
  }

  return (
    <Modal
      open
      isCentered
      withCloseButton={t('close')}
      onRequestClose={() => (isProcessing ? setIsLeaving(true) : onClose())}
      data-testid="AddContentDialog"
      onPaste={(event) => {
        // A paste into the field bubbles up to here after the field's own handler. Without
        // pictures it is left alone, so text is still inserted as usual.
        const pictures = readPictures(event.clipboardData);
        if (pictures.length === 0) return;
        event.preventDefault();
        intake.take(looseFiles(pictures));
      }}
    >
      <Modal.Header>
        <div>
          <Modal.Title size="small">{t('add_items_to_stack_title')}</Modal.Title>
          <ChangingSubtitle />
        </div>
      </Modal.Header>
      <Modal.Body className={styles.body}>
        <TextInput.Container size="large" ref={fieldRef}>
          <TextInput.Accessory position="start">
            <UIIcon src={Search} width={16} height={16} />
          </TextInput.Accessory>
          <TextInput.Input
            autoFocus
            role="combobox"
            aria-expanded={shown.length > 0}
            aria-controls={listId}
            aria-activedescendant={active && `${listId}-${active.id}`}
            aria-label={t('search_connected_apps')}
            placeholder={t('search_connected_apps')}
            value={typed}
            onChange={({ currentTarget: { value } }) => search.setTyped(value)}
            onPaste={(event) => {
              // Links that are pasted are meant: they need no further key.
              const pasted = addressesToItems(event.clipboardData.getData('text/plain'));
              // Pasting something other than links, or into text that is already there, is
              // ordinary editing and left to the browser.
              if (pasted.length === 0 || text) return;
              // A single link is chosen and also lands in the field, as the browser's own paste
              // goes on. Two or more only join the choice.
              select(pasted);
              reportSearch(stacksActionEvent, { stacksAction: 'select_stack_search_result' });
              // No search finds a list.
              if (pasted.length > 1) event.preventDefault();
            }}
            onKeyDown={handleKeys}
            onClick={() => reportSearch(stackSearchClickEvent)}
          />
          <TextInput.Accessory position="end">
            {(text || folder) && (
              <IconButton
                variant="borderless"
                size="small"
                iconSize={16}
                aria-label={t('clear_search')}
                onClick={() => clear('query_manually_cleared')}
              >
                <UIIcon src={Close} />
              </IconButton>
            )}
            <FilterMenu filters={filters} onChange={search.setFilters} />
          </TextInput.Accessory>
        </TextInput.Container>
        <WithFileDropZone intake={intake}>
          <ResultTray
            listId={listId}
            folders={folders}
            selected={selected}
            active={active}
            query={typed}
            items={shown}
            status={search.status}
            onToggle={toggle}
            onExplore={explore}
            onFoldersChange={(next) => {
              // Going to another folder can remove the very button that was clicked, and the focus
              // with it.
              search.goTo(next);
              focusField();
            }}
            onShown={reportShown}
          />
        </WithFileDropZone>
        <SharingDisclaimerBanner text={t('stack_add_item_disclaimer_message')} />
      </Modal.Body>
      <Modal.Footer hasTopBorder>
        <div className={styles.foot}>
          <StylelessButton
            role="link"
            className={styles.help}
            onClick={() => openExternalUrl(`${buildSettings.helpArticlesUrl}/share-stacks`)}
          >
            <UIIcon src={Info} width={14} height={14} />
            {t('add_stack_item_modal_footer_text')}
          </StylelessButton>
          <UploadMenu
            isBusy={isProcessing}
            onChoose={intake.take}
            onOpen={() => reportSearch(stacksActionEvent, { stacksAction: 'click_upload' })}
          />
          <Button
            variant="primary"
            disabled={chosen.length === 0 || isAdding || isProcessing}
            isLoading={isAdding}
            onClick={() => finish(chosen)}
          >
            {t('done')}
          </Button>
        </div>
      </Modal.Footer>
      {question}
      {intake.state.phase === 'asking' && (
        <DuplicatePickerModal key={intake.state.index} {...intake.state} />
      )}
      <ConfirmationDialog
        isOpen={isLeaving && isProcessing}
        title={t('stack_add_close_while_processing_title')}
        description={t('stack_add_close_while_processing_warning')}
        primaryButtonText={t('close')}
        onPrimaryButtonClick={onClose}
        secondaryButtonText={t('cancel')}
        onSecondaryButtonClick={() => setIsLeaving(false)}
      />
    </Modal>
  );
}

/**
 * The start of the selection is at the end only if nothing is selected: with all of "one" selected
 * it is 0, not 3. An empty field counts as at its end.
 */
function isAtEnd({ selectionStart, value }: HTMLInputElement): boolean {
  return selectionStart === value.length;
}
