import { shownFileName } from '#runtime/text/file-name.ts';
import { Breadcrumb } from '#ui/design/breadcrumb/breadcrumb.tsx';
import { useArchiveNavigate } from '../state/archive-entry.ts';
import { useCurrentFile } from '../state/current-file.ts';
import * as styles from './archive-folder.css.ts';

/** The way back up, above a folder or file of an archive. */
export function ArchivePath() {
  const { root, archivePlace } = useCurrentFile();
  const navigate = useArchiveNavigate();
  const names = archivePlace.path.split('/').slice(1);
  return (
    <Breadcrumb className={styles.path} size="small" alwaysShowRoot>
      {[root.metadata?.file_name ?? '', ...names].map((name, depth) => (
        <Breadcrumb.Link
          // biome-ignore lint/suspicious/noArrayIndexKey: a folder may have the name of the one around it
          key={depth}
          isCurrentPath={depth === names.length}
          href={depth === names.length ? undefined : () => navigate(names.slice(0, depth), true)}
        >
          {shownFileName(name)}
        </Breadcrumb.Link>
      ))}
    </Breadcrumb>
  );
}
