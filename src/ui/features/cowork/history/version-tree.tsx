/*
 * Draws changed entries as nested lists whose folders open and close, with chips for the kind of
 * change if asked for. Entries and Entry call each other down the tree, and the depth grows by one
 * at each level. A click on a folder's name hands its path up to VersionTree, which then shows
 * that folder alone below breadcrumbs that lead back. Which folder is looked at is kept in
 * VersionTree, and whether a folder is open in its own Entry.
 */
import { useState } from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { shownFileName } from '#runtime/text/file-name.ts';
import { StatusBadge, type StatusBadgeProps } from '#ui/design/badge/status-badge.tsx';
import { Breadcrumb } from '#ui/design/breadcrumb/breadcrumb.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronDown, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { Document, Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { type ChangedEntry, findEntry } from './checkpoints.ts';
import * as styles from './version-history.css.ts';

/**
 * The keys are the change types of the entries; a type without a key here gets no chip.
 */
const chips: Readonly<
  Record<string, { labelKey: PlainMessageKey; tone: NonNullable<StatusBadgeProps['tone']> }>
> = {
  add: { labelKey: 'cowork_version_history_change_added', tone: 'success' },
  restore: { labelKey: 'cowork_version_history_change_restored', tone: 'success' },
  delete: { labelKey: 'cowork_version_history_change_deleted', tone: 'alert' },
  edit: { labelKey: 'cowork_version_history_change_edited', tone: 'attention' },
  move: { labelKey: 'cowork_version_history_change_moved', tone: 'attention' },
};

export interface VersionTreeProps {
  title: string;
  entries: readonly ChangedEntry[];
  /** Entries then say what became of them. */
  hasChips?: boolean;
}

/** Files and folders that have changed. A folder can be looked at alone. */
export function VersionTree({ title, entries, hasChips = false }: VersionTreeProps) {
  const { t } = useTranslation();
  const [focusedPath, setFocusedPath] = useState<string>();
  // If the path isn't among the entries, this is undefined and the whole tree is shown.
  const focused = focusedPath === undefined ? undefined : findEntry(entries, focusedPath);
  // The folder itself becomes the only top entry, at depth 0, with its children below it.
  const shown = focused ? [focused] : entries;
  return (
    <section className={styles.tree} aria-label={title}>
      <h3 className={styles.title}>{title}</h3>
      {focused && (
        <VersionBreadcrumbs title={title} path={focused.path} onFocusPath={setFocusedPath} />
      )}
      {shown.length > 0 ? (
        <Entries entries={shown} depth={0} hasChips={hasChips} onFocusFolder={setFocusedPath} />
      ) : (
        <div className={styles.nothing}>{t('cowork_no_differences')}</div>
      )}
    </section>
  );
}

interface VersionBreadcrumbsProps {
  title: string;
  path: string;
  /** Gets undefined to show all that has changed. */
  onFocusPath: (path: string | undefined) => void;
}

function VersionBreadcrumbs({ title, path, onFocusPath }: VersionBreadcrumbsProps) {
  // Paths begin with a slash, so "/Docs/Old" splits into an empty string, "Docs" and "Old", and
  // the slice drops the empty one.
  const segments = path.split('/').slice(1);
  return (
    <Breadcrumb size="small" aria-label={path} className={styles.crumbs}>
      {[
        <Breadcrumb.Link key="" href={() => onFocusPath(undefined)}>
          {title}
        </Breadcrumb.Link>,
        ...segments.map((segment, index) => {
          // For "/Docs/Old" the crumbs get "/Docs" and "/Docs/Old". They need the leading slash
          // because findEntry compares whole paths.
          const crumbPath = `/${segments.slice(0, index + 1).join('/')}`;
          return (
            <Breadcrumb.Link
              key={crumbPath}
              title={crumbPath}
              isCurrentPath={index === segments.length - 1}
              href={() => onFocusPath(crumbPath)}
            >
              {segment}
            </Breadcrumb.Link>
          );
        }),
      ]}
    </Breadcrumb>
  );
}

interface EntriesProps extends Required<Pick<VersionTreeProps, 'entries' | 'hasChips'>> {
  depth: number;
  onFocusFolder: (path: string) => void;
}

/**
 * Paths can serve as keys because buildVersionTrees merges siblings whose names differ only in
 * capitals. The depth is passed on as it is; Entry raises it for the children.
 */
function Entries({ entries, ...others }: EntriesProps) {
  return (
    <ul className={styles.list}>
      {entries.map((entry) => (
        <Entry key={entry.path} entry={entry} {...others} />
      ))}
    </ul>
  );
}

function Entry({
  entry,
  depth,
  hasChips,
  onFocusFolder,
}: Omit<EntriesProps, 'entries'> & { entry: ChangedEntry }) {
  const { t } = useTranslation();
  // Folders start open. Closing one removes the entries below it together with their state, so
  // folders inside it are open again when it is reopened.
  const [isOpen, setIsOpen] = useState(true);
  // A folder that is only on the way to a change has no change type; the empty string gives the
  // lookup below a key that matches no chip.
  const { name, path, isFolder, children, changeType = '' } = entry;
  // The check for an own key keeps a type such as "constructor", which every plain object
  // inherits, from being taken for a chip.
  const chip = hasChips && Object.hasOwn(chips, changeType) ? chips[changeType] : undefined;
  // The indent is 8 pixels plus 16 for each level, so 40 at depth 2. Only folders below the top
  // are buttons, so a folder that is already looked at alone shows its name as plain text.
  return (
    <li>
      <div className={styles.row} style={{ paddingInlineStart: 8 + depth * 16 }}>
        {children.length > 0 ? (
          <StylelessButton
            className={styles.toggle}
            aria-expanded={isOpen}
            aria-label={t(
              isOpen
                ? 'cowork_version_history_collapse_folder'
                : 'cowork_version_history_expand_folder',
              { name },
            )}
            onClick={() => setIsOpen(!isOpen)}
          >
            <UIIcon src={isOpen ? ChevronDown : ChevronRight} width={14} height={14} />
          </StylelessButton>
        ) : (
          <span className={styles.toggle} />
        )}
        <UIIcon src={isFolder ? Folder : Document} width={14} height={14} className={styles.sign} />
        {isFolder && depth > 0 ? (
          <StylelessButton className={styles.folder} onClick={() => onFocusFolder(path)}>
            {name}
          </StylelessButton>
        ) : (
          <span className={styles.name} title={shownFileName(name)}>
            {shownFileName(name)}
          </span>
        )}
        {chip && <StatusBadge tone={chip.tone}>{t(chip.labelKey)}</StatusBadge>}
      </div>
      {isOpen && children.length > 0 && (
        <Entries
          entries={children}
          depth={depth + 1}
          hasChips={hasChips}
          onFocusFolder={onFocusFolder}
        />
      )}
    </li>
  );
}
