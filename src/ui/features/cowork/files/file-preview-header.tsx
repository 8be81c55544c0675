/*
 * Draws the bar above a previewed file: its icon and name, then one of two sets of controls. While
 * editing actions are given, there are only those for cancelling and saving. Otherwise the buttons
 * for editing and for changes appear if their callbacks were passed, beside those for leaving and
 * closing. It keeps no mode of its own: clicks go to the parent, whose next props decide what is
 * drawn.
 */
import { ArrowUpRight } from 'lucide-react';
import { Fragment } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { fileKindFromName, shownFileName } from '#runtime/text/file-name.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { FileExtensionIcon } from '#ui/icons/file-types/file-extension-icon.tsx';
import { ToolButton } from '../page/tool-button.tsx';
import * as styles from './files.css.ts';

/**
 * Made once for the module: a component created during a render would be a new type each time, and
 * React would mount it anew.
 */
const Leave = createGlyph(ArrowUpRight);

export interface FilePreviewHeaderProps {
  fileName: string;
  /**
   * Only the wording and look of the toggle depend on this; the parent has to exchange what stands
   * below.
   */
  showsChanges: boolean;
  /** Absent for files whose changes can't be read. */
  onToggleChanges?: (() => void) | undefined;
  onOpenInHavlund: () => void;
  onClose: () => void;
  /** Absent for files that can't be edited. */
  onEdit?: (() => void) | undefined;
  /** Present while the file is edited, in place of all other controls. */
  editing?: EditingActions | undefined;
}

interface EditingActions {
  /**
   * Without edits only saving is disabled, so the user can still cancel.
   */
  hasEdits: boolean;
  /**
   * Disables both buttons, so that a save is neither started twice nor cancelled halfway from
   * here.
   */
  isSaving: boolean;
  onSave: () => void;
  onCancel: () => void;
}

/** Which file it is, and what can be done with it. */
export function FilePreviewHeader({
  fileName,
  showsChanges,
  onToggleChanges,
  onOpenInHavlund,
  onClose,
  onEdit,
  editing,
}: FilePreviewHeaderProps) {
  const { t } = useTranslation();
  return (
    <header className={styles.head}>
      <FileExtensionIcon extension={fileKindFromName(fileName)} size={20} className={styles.icon} />
      <h2 className={styles.name} title={shownFileName(fileName)}>
        {shownFileName(fileName)}
      </h2>
      {/* With keys, the keyboard doesn't go from one button to what takes its place. */}
      {editing ? (
        <Fragment key="editing">
          <Button variant="opacity" disabled={editing.isSaving} onClick={editing.onCancel}>
            {t('cancel')}
          </Button>
          <Button
            variant="primary"
            disabled={!editing.hasEdits || editing.isSaving}
            onClick={editing.onSave}
          >
            {t(editing.isSaving ? 'cowork_markdown_saving' : 'cowork_markdown_save')}
          </Button>
        </Fragment>
      ) : (
        <Fragment key="reading">
          {onEdit && (
            <Button variant="borderless" onClick={onEdit}>
              {t('cowork_markdown_edit')}
            </Button>
          )}
          {onToggleChanges && (
            <Button variant={showsChanges ? 'opacity' : 'borderless'} onClick={onToggleChanges}>
              {t(showsChanges ? 'cowork_view_file' : 'cowork_view_changes')}
            </Button>
          )}
          <ToolButton icon={Leave} label={t('cowork_open_in_havlund')} onClick={onOpenInHavlund} />
          <ToolButton icon={Close} label={t('cowork_close_preview')} onClick={onClose} />
        </Fragment>
      )}
    </header>
  );
}
