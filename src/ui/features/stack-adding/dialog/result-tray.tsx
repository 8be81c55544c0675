/*
 * Draws the list of things to choose from, with a trail of folders above it while the user looks
 * into one. It holds no state: items, selection and folder trail come in as props, and each press
 * goes out through a callback. When there are no items, the status decides which message takes the
 * place of the list.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronLeft, Search } from '#ui/design/icons/component-glyphs.ts';
import { Folder, Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import type { ContentItem, FolderPlace } from '../content/content-item.ts';
import * as styles from './add-dialog.css.ts';
import { GenericContentItem } from './generic-content-item.tsx';

export interface ResultTrayProps {
  /**
   * Also the prefix of each row's element id, as in listId-itemId, so that code outside can refer
   * to a row.
   */
  listId: string;
  /**
   * The active row is found by object identity and the selected ones by id, so active has to be an
   * element of this very array.
   */
  items: readonly ContentItem[];
  /**
   * Matters only while items is empty: rows that are there stay visible during a search and after
   * a failure.
   */
  status: 'idle' | 'searching' | 'done' | 'failed';
  query: string;
  selected: readonly ContentItem[];
  /** The row that the keys in the field are for. */
  active: ContentItem | undefined;
  /** The way to the folder that the user looks into. */
  folders: readonly FolderPlace[];
  onToggle: (item: ContentItem) => void;
  onExplore: (item: ContentItem) => void;
  /**
   * Gets the whole new trail. In A / B / C, back gives [A, B], and a press on A gives [A]. Back
   * from a single folder gives an empty trail, which ends the exploring.
   */
  onFoldersChange: (folders: readonly FolderPlace[]) => void;
  /** For each of the found things that comes into view, with the id of the first one. */
  onShown: (item: ContentItem, position: number, first: string) => void;
}

/** What there is to choose from: found things, those in a folder, or what was chosen so far. */
export function ResultTray({
  listId,
  items,
  status,
  query,
  selected,
  active,
  folders,
  onToggle,
  onExplore,
  onFoldersChange,
  onShown,
}: ResultTrayProps) {
  const { t } = useTranslation();
  // Besides showing the trail, this turns off onShown, which is passed to rows only for a query
  // outside of folders.
  const isExploring = folders.length > 0;
  // A set, so that each row's check needn't walk the whole selection.
  const selectedIds = new Set(selected.map(({ id }) => id));
  return (
    <div className={styles.tray}>
      {isExploring && (
        <nav className={styles.crumbs}>
          <StylelessButton
            aria-label={t('back')}
            className={styles.back}
            onClick={() => onFoldersChange(folders.slice(0, -1))}
          >
            <UIIcon src={ChevronLeft} width={16} height={16} />
          </StylelessButton>
          {folders.map(({ id, name }, index) => (
            <StylelessButton
              key={id}
              className={styles.crumb}
              onClick={() => onFoldersChange(folders.slice(0, index + 1))}
            >
              {index > 0 && '/ '}
              {name}
            </StylelessButton>
          ))}
        </nav>
      )}
      {items.length > 0 ? (
        <ul
          id={listId}
          // biome-ignore lint/a11y/noNoninteractiveElementToInteractiveRole: a list of choices
          role="listbox"
          aria-multiselectable
          aria-label={t('stack_add_item_search_result_label')}
          className={styles.results}
        >
          {items.map((item, position) => (
            <GenericContentItem
              key={item.id}
              id={`${listId}-${item.id}`}
              item={item}
              query={query}
              isSelected={selectedIds.has(item.id)}
              isActive={item === active}
              onToggle={onToggle}
              onExplore={onExplore}
              onShown={
                query && !isExploring
                  ? () => onShown(item, position, items[0]?.id ?? '')
                  : undefined
              }
            />
          ))}
        </ul>
      ) : (
        <Nothing status={status} isExploring={isExploring} />
      )}
    </div>
  );
}

/**
 * Stands in for the list when there are no items.
 */
function Nothing({
  status,
  isExploring,
}: Pick<ResultTrayProps, 'status'> & { isExploring: boolean }) {
  const { t } = useTranslation();
  // Comes first, so that an unfinished search never claims that there are no results.
  if (status === 'searching') {
    return (
      <div className={styles.nothing}>
        <Spinner size="large" aria-valuetext={t('loading')} />
      </div>
    );
  }
  // A failure goes before the folder message, so a folder that couldn't be read isn't called
  // empty. Outside of folders, idle invites to search, and done says that nothing was found.
  const [icon, text] =
    status === 'failed'
      ? [Warning, t('something_went_wrong')]
      : isExploring
        ? [Folder, t('add_content_module_empty_folder_message')]
        : [Search, t(status === 'idle' ? 'stack_add_items_empty_state_title' : 'no_results')];
  return (
    <div className={styles.nothing} role="status">
      <UIIcon src={icon} width={22} height={22} />
      {text}
    </div>
  );
}
