/*
 * Wraps its children in an area that takes dragged files, and lays a hint over them during a drag
 * or the progress during an intake. A drop goes to the take function of the intake, whose state
 * then decides what is shown. The children are hidden but stay mounted, so they keep their state
 * and the area its size. The only state held here is whether a drag is over the area.
 */
import { type DragEvent, type ReactNode, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Upload } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ProgressBar } from '#ui/design/progress/progress-bar.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import * as dialogStyles from '../dialog/add-dialog.css.ts';
import { expandDroppedFolders } from './dropped-files.ts';
import * as styles from './files.css.ts';
import type { FileIntake } from './use-dropped-file-resolution.ts';

export interface WithFileDropZoneProps {
  intake: FileIntake;
  children: ReactNode;
}

/** Takes files that are dropped on it, and tells how far they are. */
export function WithFileDropZone({ intake, children }: WithFileDropZoneProps) {
  const { t } = useTranslation();
  const [isOver, setIsOver] = useState(false);
  const { state, take, cancel } = intake;
  // Asking counts as busy too. Only uploading has a bar; the other busy phases share the spinner.
  const isBusy = state.phase !== 'idle';
  // During a drag the browser doesn't reveal the files, only that there are some. Dragged texts
  // and links lack this type and are left to others.
  const hasFiles = ({ dataTransfer }: DragEvent) => dataTransfer.types.includes('Files');

  function drop(event: DragEvent) {
    if (!hasFiles(event)) return;
    // The page behind the dialog takes files as well.
    event.preventDefault();
    event.stopPropagation();
    // No dragleave follows a drop, so the hint has to be taken away here.
    setIsOver(false);
    // The transfer can be read only while the event is handled, so it is passed on without any
    // await before. A drop during a running intake is accepted as well and waits its turn.
    take(expandDroppedFolders(event.dataTransfer));
  }

  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: the button below the list has the keyboard
    <div
      className={dialogStyles.zone}
      data-testid="add-content-file-drop-zone"
      onDragOver={(event) => {
        if (!hasFiles(event)) return;
        // Unless dragover is prevented, the browser refuses the drop and no drop event comes.
        event.preventDefault();
        event.stopPropagation();
        event.dataTransfer.dropEffect = 'copy';
        setIsOver(true);
      }}
      onDragLeave={({ currentTarget, relatedTarget }) => {
        // The event also comes when the pointer moves onto a child. Then relatedTarget, the
        // element that is entered, lies within the area and the hint stays. It is null when the
        // drag leaves the window, which counts as leaving.
        if (!(relatedTarget instanceof Node && currentTarget.contains(relatedTarget))) {
          setIsOver(false);
        }
      }}
      onDrop={drop}
    >
      <div style={isOver || isBusy ? { visibility: 'hidden' } : undefined}>{children}</div>
      {isOver && (
        <div className={`${dialogStyles.nothing} ${dialogStyles.over}`}>
          <UIIcon src={Upload} width={22} height={22} />
          {t('stack_add_content_drop_files_title')}
        </div>
      )}
      {isBusy && !isOver && (
        <div className={`${dialogStyles.nothing} ${dialogStyles.busy}`}>
          <div className={styles.intake} role="status">
            {state.phase === 'uploading' ? (
              <>
                {t('stack_upload_started')}
                <ProgressBar
                  value={(100 * state.done) / state.total}
                  aria-valuetext={`${state.done} / ${state.total}`}
                />
                {state.total > 1 && (
                  <span className={styles.count}>{`${state.done} / ${state.total}`}</span>
                )}
              </>
            ) : (
              <>
                <Spinner size="large" aria-valuetext={t('loading')} />
                {t('stack_add_content_searching_existing_files')}
              </>
            )}
          </div>
          <Button variant="opacity" size="small" onClick={cancel}>
            {t('cancel')}
          </Button>
        </div>
      )}
    </div>
  );
}
