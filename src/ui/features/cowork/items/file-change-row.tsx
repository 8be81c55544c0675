/*
 * Draws one changed file as a row: its path, then a word for the kind of change. The path is a
 * button only when there should be a file to open. What is shown and what is opened differ: the
 * name goes through shownPath, while the path itself goes to the session as it came.
 */
import type { FileChange, ItemStatus } from '#api/cowork-protocol/items.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { nameOfPath } from '../files/active-file.ts';
import { useOpenSession } from '../page/open-session.ts';
import { changeLabels } from './change-labels.ts';
import * as styles from './item-card.css.ts';
import { shownPath } from './shown-text.ts';

/** A file that an agent changes. One that is there opens beside the chat. */
export function FileChangeRow({ change, status }: { change: FileChange; status: ItemStatus }) {
  const { t } = useTranslation();
  const openSession = useOpenSession();
  const { path, kind } = change;
  // A deleted file has nothing to open, and an added one only once the change is completed. An
  // updated file was there before, so its status doesn't matter.
  const isThere = kind.type === 'update' || (kind.type === 'add' && status === 'completed');
  const name = shownPath(path, t);
  // Takes the raw path, since the shown name may lack characters that the real one has. Without an
  // open session a click does nothing.
  const open = () =>
    openSession?.openFile({
      filePath: path,
      fileName: nameOfPath(path),
      isDirectory: false,
    });
  return (
    <div className={styles.change}>
      <span className={styles.path}>
        {isThere ? (
          <StylelessButton className={styles.openPath} onClick={open}>
            {name}
          </StylelessButton>
        ) : (
          name
        )}
      </span>
      <span>{t(changeLabels[kind.type])}</span>
    </div>
  );
}
