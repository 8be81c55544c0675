/*
 * Draws the folders as nested tree items: `FolderTreeNode` renders `Subfolders` when it is open,
 * and that reads the folder and renders a node for each child. The set of open paths lives in
 * `FolderTree`, the choice in its parent. The keyboard focus stays on the outer element, which
 * names the chosen row as the active one. Key handling walks the rendered elements, because the
 * children are spread over separate reads and no list of visible rows exists. Paths are compared
 * in small letters, but `onSelect` gets them as the service spelled them.
 */
import { FolderOpen } from 'lucide-react';
import { type KeyboardEvent, useEffect, useId, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import type { CoworkFolder } from '#services/cowork-agent/contract.ts';
import { ChevronDown, ChevronRight } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Folder, People } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import * as styles from './folder-picker.css.ts';
import { useFolderChildren } from './use-folder-children.ts';

const OpenFolder = createGlyph(FolderOpen);

export interface FolderTreeProps {
  /** Whether the root has any folders. */
  hasFolders: boolean;
  /** The tree opens down to this folder, which takes the keyboard. */
  revealedPath: string | undefined;
  /**
   * `undefined` when nothing is chosen; the empty path is the root.
   */
  selectedPath: string | undefined;
  onSelect: (path: string) => void;
  /** Called by the Enter key. */
  onConfirm: () => void;
}

/** The folders of the user's cloud, each read when it is opened. The arrow keys go through them. */
export function FolderTree({
  hasFolders,
  revealedPath,
  selectedPath,
  onSelect,
  onConfirm,
}: FolderTreeProps) {
  const { t } = useTranslation();
  const treeId = useId();
  const treeRef = useRef<HTMLDivElement>(null);
  // The root is open from the start.
  const [openPaths, setOpenPaths] = useState<ReadonlySet<string>>(new Set(['']));
  // The id is the same however the path is spelled. Encoding removes spaces, which would split the
  // id in two in `aria-labelledby`: '/My Docs' ends as '%2Fmy%20docs'.
  const idOf = (path: string) => treeId + encodeURIComponent(path.toLowerCase());
  const setOpen = (path: string, isOpen: boolean) => {
    // A copy, because React would take the same set for no change.
    const next = new Set(openPaths);
    if (isOpen) next.add(path.toLowerCase());
    else next.delete(path.toLowerCase());
    setOpenPaths(next);
  };

  // Runs on mount and whenever another folder is revealed. It adds to the open folders and closes
  // none, so what the user opened stays open.
  useEffect(() => {
    treeRef.current?.focus();
    setOpenPaths((open) => new Set([...open, ...parentsOf(revealedPath)]));
  }, [revealedPath]);

  function goByKey(event: KeyboardEvent<HTMLDivElement>) {
    // Document order is the order on screen, and what lies in closed folders isn't rendered, so
    // the next element is the next visible row.
    const nodes = [...event.currentTarget.querySelectorAll<HTMLElement>('[role="treeitem"]')];
    // This is -1 when nothing is chosen or the chosen row is in a closed folder. Down then goes to
    // index 0, and so does Up through `Math.max`.
    const place = nodes.findIndex((node) => node.ariaSelected === 'true');
    const current = nodes[place];
    const go = (node: HTMLElement | undefined) => {
      // Past either end there is no node and the choice stays. The test is for `undefined`, as the
      // root's path is empty.
      if (node?.dataset.path === undefined) return;
      onSelect(node.dataset.path);
      // The first child is the row alone; the node would include all its open subfolders.
      node.firstElementChild?.scrollIntoView({ block: 'nearest' });
    };
    const path = current?.dataset.path ?? '';
    const steps: Readonly<Record<string, () => void>> = {
      ArrowDown: () => go(nodes[place + 1]),
      ArrowUp: () => go(nodes[Math.max(0, place - 1)]),
      Home: () => go(nodes[0]),
      End: () => go(nodes.at(-1)),
      // Opens a closed folder. In an open one it goes to the first child, which is the next row,
      // and does nothing while no child is there.
      ArrowRight() {
        if (current?.ariaExpanded === 'false') setOpen(path, true);
        else if (current?.querySelector('[role="treeitem"]')) go(nodes[place + 1]);
      },
      // Closes an open folder, else goes to the parent. The search starts above the node, since
      // `closest` would find the node itself.
      ArrowLeft() {
        if (current?.ariaExpanded === 'true') setOpen(path, false);
        else go(current?.parentElement?.closest<HTMLElement>('[role="treeitem"]') ?? undefined);
      },
      Enter: onConfirm,
    };
    const step = steps[event.key];
    if (!step) return;
    // Keeps the arrows, Home and End from scrolling the body as well. Other keys have returned by
    // now and keep their effect.
    event.preventDefault();
    step();
  }

  return (
    <div
      ref={treeRef}
      role="tree"
      tabIndex={0}
      aria-label={t('cowork_select_a_folder')}
      aria-activedescendant={selectedPath === undefined ? undefined : idOf(selectedPath)}
      className={styles.tree}
      onKeyDown={goByKey}
    >
      <FolderTreeNode
        folder={{ name: t('cowork_havlund_root'), path: '', hasChildren: hasFolders }}
        level={1}
        idOf={idOf}
        openPaths={openPaths}
        selectedPath={selectedPath}
        onSelect={onSelect}
        setOpen={setOpen}
      />
    </div>
  );
}

interface FolderTreeNodeProps extends Pick<FolderTreeProps, 'selectedPath' | 'onSelect'> {
  folder: CoworkFolder;
  level: number;
  idOf: (path: string) => string;
  /** The paths of open folders in small letters, as the cloud makes no difference. */
  openPaths: ReadonlySet<string>;
  setOpen: (path: string, isOpen: boolean) => void;
}

function FolderTreeNode({ folder, ...tree }: FolderTreeNodeProps) {
  const { level, idOf, openPaths, selectedPath, onSelect, setOpen } = tree;
  const { name, path, hasChildren, isShared } = folder;
  // A folder without children isn't open even if its path is in the set.
  const isOpen = hasChildren && openPaths.has(path.toLowerCase());
  const id = idOf(path);
  return (
    // biome-ignore lint/a11y/useFocusableInteractive: the tree has the keyboard, and names the active one
    <div
      id={id}
      role="treeitem"
      aria-labelledby={`${id}-name`}
      aria-level={level}
      aria-selected={selectedPath?.toLowerCase() === path.toLowerCase()}
      aria-expanded={hasChildren ? isOpen : undefined}
      data-path={path}
      className={styles.node}
    >
      {/* biome-ignore lint/a11y/noStaticElementInteractions: as above */}
      {/* biome-ignore lint/a11y/useKeyWithClickEvents: as above */}
      <div
        className={styles.row}
        style={{ paddingInlineStart: indent(level) }}
        onClick={() => onSelect(path)}
      >
        {/* biome-ignore lint/a11y/noStaticElementInteractions: the arrow keys do the same */}
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: as above */}
        <span
          className={styles.chevron}
          onClick={(event) => {
            // Without an arrow the click goes on to the row and chooses the folder.
            if (!hasChildren) return;
            // Opening or closing a folder must not choose it too.
            event.stopPropagation();
            setOpen(path, !isOpen);
          }}
        >
          {hasChildren && <UIIcon src={isOpen ? ChevronDown : ChevronRight} size="small" />}
        </span>
        <UIIcon src={isOpen ? OpenFolder : Folder} width={16} height={16} />
        <span id={`${id}-name`} className={styles.name}>
          {name}
        </span>
        {isShared && <SharedMark />}
      </div>
      {isOpen && <Subfolders path={path} {...tree} />}
    </div>
  );
}

function SharedMark() {
  const { t } = useTranslation();
  const label = t('private_accesslevel_multiple_users');
  return (
    <span className={styles.mark} role="img" aria-label={label} title={label}>
      <UIIcon src={People} width={14} height={14} />
    </span>
  );
}

function Subfolders({ path, ...tree }: Omit<FolderTreeNodeProps, 'folder'> & { path: string }) {
  const { t } = useTranslation();
  // The read sits here and not in the node, so that closed folders cause none.
  const { data, isError } = useFolderChildren(path);
  // Passed after the spread below, so it replaces the parent's level.
  const level = tree.level + 1;
  if (!data) {
    // The 24 are the arrow's width of 16 and the gap of 8, which puts the note under the icons of
    // the coming rows: 28 + 24 = 52 on level 2.
    const style = { paddingInlineStart: indent(level) + 24 };
    return isError ? (
      <div className={styles.note} style={style} role="alert">
        {t('cowork_failed_to_load_folders')}
      </div>
    ) : (
      <div className={styles.note} style={style}>
        <Spinner size="xsmall" aria-valuetext={t('cowork_loading_folders')} />
      </div>
    );
  }
  return (
    // biome-ignore lint/a11y/useSemanticElements: the part of a tree
    <div role="group">
      {data.map((folder) => (
        <FolderTreeNode key={folder.path} folder={folder} {...tree} level={level} />
      ))}
    </div>
  );
}

/** Pixels. */
function indent(level: number): number {
  // Level 1 gives 8, level 2 gives 28 and level 3 gives 48.
  return 8 + (level - 1) * 20;
}

/**
 * The folders above a path, from the root down, without the folder itself: '/Harbor/Buoy' gives ''
 * and '/harbor'. No path gives an empty list.
 */
function parentsOf(path = ''): string[] {
  const segments = path.toLowerCase().split('/').slice(0, -1);
  return segments.map((_, index) => segments.slice(0, index + 1).join('/'));
}
