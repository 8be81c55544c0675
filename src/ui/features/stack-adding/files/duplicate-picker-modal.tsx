/*
 * Asks what to do with a dropped file or folder when copies of it were found, and hands back one
 * answer: skip, upload, or a chosen copy. The choice is held here until the primary button sends
 * it; closing and uploading as new ignore it. One question shows at a time, and index and total
 * tell how far the series is. Arrow keys move the focus through the copies, while Enter, Space or
 * a click marks one.
 */
import { useEffect, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { fileExtension } from '#runtime/text/file-name.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import type { ContentItem } from '../content/content-item.ts';
import { ContentFacts, ContentIcon } from '../dialog/generic-content-item.tsx';
import * as styles from './files.css.ts';
import type { FoundCopies } from './match-dropped-files-to-existing.ts';
import type { CopyAnswer } from './use-dropped-file-resolution.ts';

export interface DuplicatePickerModalProps {
  question: FoundCopies;
  /** Which of the files is asked about, counted from 1. */
  index: number;
  /**
   * Also the number that the title is worded for. The progress line is left out when it is 1.
   */
  total: number;
  /**
   * Closing the modal counts as an answer as well: 'skip'.
   */
  answer: (answer: CopyAnswer) => void;
}

/** Something that was dropped is in the cloud storage already: one of the copies, or a new one? */
export function DuplicatePickerModal({
  question,
  index,
  total,
  answer,
}: DuplicatePickerModalProps) {
  const { t } = useTranslation();
  const { name, isFolder, files, copies } = question;
  // Starts empty, which keeps the primary button disabled. Nothing in here clears it for another
  // question, so a fresh start needs a new mount.
  const [chosen, setChosen] = useState<ContentItem>();
  const listRef = useRef<HTMLUListElement>(null);
  // Runs once after mounting and puts the focus on the first copy, so the arrow keys work at once.
  // The modal's own focusing is turned off below so that the two don't compete.
  useEffect(() => listRef.current?.querySelector('li')?.focus(), []);
  // Copies are compared as objects, not by id. Choosing the chosen one again clears the choice.
  const toggle = (copy: ContentItem) => setChosen(copy === chosen ? undefined : copy);

  function handleKeys(event: React.KeyboardEvent<HTMLLIElement>, copy: ContentItem) {
    const { key, currentTarget } = event;
    // Any key but ArrowDown gets the row before, which is then used for ArrowUp alone. At either
    // end the neighbour is null and the focus stays where it is.
    const next =
      key === 'ArrowDown' ? currentTarget.nextElementSibling : currentTarget.previousElementSibling;
    // A list item, unlike a button, doesn't turn Enter and Space into a click, so it is done here.
    if (key === 'Enter' || key === ' ') toggle(copy);
    else if (/^Arrow(Up|Down)$/.test(key)) (next as HTMLElement | null)?.focus();
    else return;
    // Reached for handled keys only: Space and the arrows would scroll otherwise. Tab and Escape
    // return before it and keep their usual effect.
    event.preventDefault();
  }

  // With 2 questions the primary button reads "Review next item" at index 1 and "Done" at index 2,
  // as 2 < 2 is false.
  return (
    <Modal
      open
      isCentered
      withCloseButton={t('close')}
      onRequestClose={() => answer({ type: 'skip' })}
      shouldFocusAfterRender={false}
    >
      <Modal.Header>
        <div>
          <Modal.Title size="small">
            {t('stack_add_duplicate_picker_title', { count: total })}
          </Modal.Title>
          {total > 1 && (
            <p className={styles.progressText}>
              {t('stack_add_duplicate_picker_progress', { current: index, total })}
            </p>
          )}
        </div>
      </Modal.Header>
      <Modal.Body>
        <p className={styles.label}>{t('stack_add_duplicate_picker_local_file')}</p>
        <div className={styles.local}>
          <span className={styles.icon}>
            {isFolder ? (
              <UIIcon src={Folder} width={20} height={20} />
            ) : (
              <LocalFileIcon name={name} file={files[0]?.file} />
            )}
          </span>
          <strong className={styles.name}>{name}</strong>
        </div>
        <p className={styles.label}>{t('stack_add_duplicate_picker_matching_files')}</p>
        <ul
          ref={listRef}
          // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: a list of choices
          role="listbox"
          aria-label={t('stack_add_duplicate_picker_matching_files')}
          className={styles.copies}
        >
          {copies.map((copy) => (
            <li
              key={copy.id}
              // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: a list of choices
              role="option"
              tabIndex={0}
              aria-selected={copy === chosen}
              className={styles.copy}
              onClick={() => toggle(copy)}
              onKeyDown={(event) => handleKeys(event, copy)}
            >
              <span className={styles.check} aria-hidden="true" />
              <span className={styles.icon}>
                <ContentIcon item={copy} />
              </span>
              <span className={styles.texts}>
                <span className={styles.name}>{copy.title}</span>
                <span className={styles.facts}>
                  <ContentFacts item={copy} />
                </span>
              </span>
            </li>
          ))}
        </ul>
      </Modal.Body>
      <Modal.Footer>
        <Button
          variant="opacity"
          data-testid="duplicate-picker-upload-as-new"
          onClick={() => answer({ type: 'upload' })}
        >
          {t('stack_add_duplicate_picker_upload_as_new_item')}
        </Button>
        <Button
          variant="primary"
          data-testid="duplicate-picker-done"
          disabled={!chosen}
          onClick={() => chosen && answer({ type: 'copy', copy: chosen })}
        >
          {t(index < total ? 'stack_add_duplicate_picker_review_next_item' : 'done')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}

/** Pictures show themselves. */
function LocalFileIcon({ name, file }: { name: string; file: File | undefined }) {
  // Unset until the effect has run, so a picture shows the icon of its extension at first.
  const [address, setAddress] = useState<string>();
  useEffect(() => {
    if (!file?.type.startsWith('image/')) return;
    const url = URL.createObjectURL(file);
    setAddress(url);
    // An object URL keeps the file's data in memory until it is revoked, so this happens when the
    // file changes or the icon goes.
    return () => URL.revokeObjectURL(url);
  }, [file]);
  return address ? (
    <img src={address} alt="" className={styles.thumbnail} />
  ) : (
    <FileExtensionIcon extension={fileExtension(name)} size={20} />
  );
}
