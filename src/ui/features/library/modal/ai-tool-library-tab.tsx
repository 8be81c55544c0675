/*
 * Shows a searchable, filterable grid of library items, or the details of one, for templates and
 * tones alike. The caller supplies the items, labels and two render functions; search text,
 * filters and the opened id are held here. Details take the place of the whole list, so scroll
 * position and the card last opened are kept in refs and restored on the way back. Loading and
 * failure come from the shared list state of the given kind and are shown beside whatever items
 * there already are.
 */
import { SearchX } from 'lucide-react';
import {
  type KeyboardEvent,
  type ReactNode,
  useDeferredValue,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Banner } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { useSharedListState } from '#ui/features/compose/entry.ts';
import type { ItemActions } from '../items/item-details.tsx';
import { filterLibraryItems, type LibraryFilter, type LibraryItem } from '../items/library-item.ts';
import * as styles from './library.css.ts';
import { LibraryFilterMenu } from './library-filter-menu.tsx';

export interface AIToolLibraryTabProps<Item extends LibraryItem> {
  /**
   * Selects the shared list whose loading state, failure and retry are shown. It must fit the
   * items passed in.
   */
  kind: 'templates' | 'tones';
  /** In the order in which they are shown. */
  items: readonly Item[];
  searchFields: readonly ('name' | 'description')[];
  labels: Record<'title' | 'description' | 'create' | 'search', PlainMessageKey> & {
    /**
     * Decides whether the upload button is drawn. A caller that sets it should pass onUpload too,
     * or the button does nothing.
     */
    upload?: PlainMessageKey;
    filters: Record<LibraryFilter, PlainMessageKey>;
  };
  gridClassName: string;
  renderCard: (item: Item, onClick: () => void) => ReactNode;
  renderDetails: (item: Item, actions: ItemActions) => ReactNode;
  onCreate: () => void;
  /** Takes items that the user has already as files. */
  onUpload?: () => void;
  onEdit: (item: Item) => void;
  onDelete: (id: string) => void;
  onUse: (id: string, name: string) => void;
  onOpen?: () => void;
}

const NotFound = createGlyph(SearchX);

/** All templates or all tones, or the one that the user has opened. */
export function AIToolLibraryTab<Item extends LibraryItem>({
  kind,
  items,
  searchFields,
  labels,
  gridClassName,
  renderCard,
  renderDetails,
  onCreate,
  onUpload,
  onEdit,
  onDelete,
  onUse,
  onOpen,
}: AIToolLibraryTabProps<Item>) {
  const { t } = useTranslation();
  // The text in the field at this moment. The list works with query, which may lag behind it while
  // cards are being rendered.
  const [typed, setTyped] = useState('');
  // With hundreds of cards, letters come before what they find.
  const query = useDeferredValue(typed);
  const [filters, setFilters] = useState<readonly LibraryFilter[]>([]);
  // An id rather than the item, so open details show the newest version when items change.
  const [openId, setOpenId] = useState<string>();
  const { isLoading, hasFailed, loadAgain } = useSharedListState(kind);
  // Null while details are shown, since the list isn't rendered then; hence the optional calls on
  // it.
  const scroller = useRef<HTMLDivElement>(null);
  // Updated on every scroll event, which in a ref causes no rendering.
  const scrollTop = useRef(0);
  // biome-ignore lint/correctness/useExhaustiveDependencies: other items are seen from the first on
  useLayoutEffect(() => void scroller.current?.scrollTo({ top: 0 }), [query, filters]);
  // Remembers the opened card beyond the moment when openId is cleared, because that is when its
  // element has to be found.
  const leftCard = useRef<string>(undefined);
  // The list comes back as it was left.
  useLayoutEffect(() => {
    if (openId) {
      leftCard.current = openId;
      return;
    }
    // Runs before the browser paints, so the list doesn't flash at the top first. The effect above
    // stays out of the way, since closing details changes neither query nor filters.
    scroller.current?.scrollTo({ top: scrollTop.current });
    // Ids may hold characters that a selector can't, such as the space in 'field report', so they
    // are escaped. On the first render no card has been left, nothing matches, and the focus stays
    // with the search field.
    const card = scroller.current?.querySelector(`#${CSS.escape(`library-${leftCard.current}`)}`);
    // Focusing would otherwise scroll the card into view and spoil the position just restored.
    card?.querySelector('button')?.focus({ preventScroll: true });
  }, [openId]);
  // Typing renders at once with the old query, and the memo then spares filtering all the items
  // again.
  const shown = useMemo(
    () => filterLibraryItems(items, { query, filters, searchFields }),
    [items, query, filters, searchFields],
  );

  // Finds nothing when no item is open or the opened one has left the list, and the grid is shown.
  // All hooks stand above this point, because the return below would otherwise change their number
  // between renders.
  const open = items.find(({ id }) => id === openId);
  if (open) {
    const close = () => setOpenId(undefined);
    return renderDetails(open, {
      onBack: close,
      onUse,
      onDelete,
      onEdit() {
        // Details close before editing begins, so they aren't left open with the state from before
        // the edit.
        close();
        onEdit(open);
      },
    });
  }
  return (
    <>
      <header className={styles.head}>
        <div className={styles.titleLine}>
          <h3 className={styles.title}>{t(labels.title)}</h3>
          {isLoading && <Spinner size="xsmall" aria-valuetext={t('loading')} />}
        </div>
        <div className={styles.text}>{t(labels.description)}</div>
        <div className={styles.bar}>
          <TextInput.Container className={styles.search}>
            <TextInput.Accessory position="start">
              <UIIcon src={Search} size="small" />
            </TextInput.Accessory>
            <TextInput.Input
              autoFocus
              aria-label={t(labels.search)}
              placeholder={t(labels.search)}
              value={typed}
              onChange={(event) => setTyped(event.target.value)}
            />
            {typed && (
              <TextInput.Accessory position="end">
                <IconButton
                  variant="borderless"
                  size="small"
                  aria-label={t('clear_search')}
                  onClick={() => setTyped('')}
                >
                  <UIIcon src={Close} />
                </IconButton>
              </TextInput.Accessory>
            )}
          </TextInput.Container>
          <LibraryFilterMenu labels={labels.filters} filters={filters} onChange={setFilters} />
          {labels.upload && (
            <Button variant="opacity" onClick={onUpload}>
              {t(labels.upload)}
            </Button>
          )}
          <Button
            variant="primary"
            withIconStart={<UIIcon src={Plus} size="small" />}
            onClick={onCreate}
          >
            {t(labels.create)}
          </Button>
        </div>
      </header>
      <div
        ref={scroller}
        className={styles.scroller}
        onScroll={({ currentTarget }) => {
          // Keeps the position up to date while scrolling; by the time details have replaced the
          // list, there is no element left to read it from.
          scrollTop.current = currentTarget.scrollTop;
        }}
      >
        {hasFailed && (
          <Banner type="warning" className={styles.failure}>
            <Banner.Message>{t('ai_tool_library_load_error')}</Banner.Message>
            <Banner.Actions>
              <Button variant="outline" size="small" onClick={loadAgain}>
                {t('try_again')}
              </Button>
            </Banner.Actions>
          </Banner>
        )}
        {shown.length > 0 ? (
          <ul className={gridClassName} onKeyDown={moveByArrows}>
            {shown.map((item) => (
              <li key={item.id} id={`library-${item.id}`} className={styles.cell}>
                {renderCard(item, () => {
                  setOpenId(item.id);
                  onOpen?.();
                })}
              </li>
            ))}
          </ul>
        ) : (
          <div className={styles.nothing} role="status">
            {isLoading ? (
              t('loading')
            ) : (
              <>
                <UIIcon src={NotFound} width={28} height={28} />
                {query ? t('ai_tool_library_no_match', { query }) : t('ai_tool_library_no_items')}
              </>
            )}
            <Button variant="opacity" onClick={onCreate}>
              {t(labels.create)}
            </Button>
          </div>
        )}
      </div>
    </>
  );
}

/** From card to card, as they lie. */
function moveByArrows(event: KeyboardEvent<HTMLUListElement>): void {
  // Buttons in document order, which is the order of the items. This relies on one button per
  // card: a second one would shift every place after it.
  const cards = [...event.currentTarget.querySelectorAll('button')];
  // The focused card, or -1 when the key press came from something that isn't one of these
  // buttons.
  const place = cards.indexOf(event.target as HTMLButtonElement);
  // The computed value lists the actual tracks, so '240px 240px 240px' gives 3. It is read at each
  // key press because the number of columns can change with the window.
  const columns = getComputedStyle(event.currentTarget).gridTemplateColumns.split(' ').length;
  const steps: Partial<Record<string, number>> = {
    ArrowLeft: -1,
    ArrowRight: 1,
    ArrowUp: -columns,
    ArrowDown: columns,
  };
  // Undefined for keys other than the four arrows, which then keep their usual effect.
  const step = steps[event.key];
  if (place < 0 || !step) return;
  // The list would scroll too.
  event.preventDefault();
  // Steps beyond either end find no card and leave the focus alone. With 7 cards in 3 columns,
  // ArrowDown leads from place 2 to 5, and from 5 to 8, where there is nothing. ArrowRight at the
  // end of a row goes on to the next row.
  cards[place + step]?.focus();
}
