/*
 * Draws a search field whose dropdown offers documents, typed links and the contents of shared
 * folders, and hands the chosen one to `onAdd`. It has two modes, switched by the `folder` state
 * through `explore`. Without a folder, `query` and `apps` drive `useSourcesSearch`; with one,
 * `useFolderSources` supplies the entries and `fileName` filters them locally. Both hooks run on
 * each render, and the mode picks whose rows, loading state and empty message are shown.
 */
import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { type ChatSource, getChatSourceUuid } from '#chat-model/chat-source.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { ChevronLeft, Close, Search } from '#ui/design/icons/component-glyphs.ts';
import { Folder } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import type { TypeaheadHandle } from '#ui/design/typeahead/typeahead-wrapper.tsx';
import { useFoundAnnounced } from '#ui/design/typeahead/use-found-announced.ts';
import { FilterIcon } from '#ui/features/results/entry.ts';
import { nameOfSource, siteOf } from '../rows/shown-source.ts';
import { AppFilter } from './app-filter.tsx';
import {
  type ExploredFolder,
  type FolderSources,
  toExploredFolder,
  useFolderSources,
} from './folder-sources.ts';
import { FoundRow } from './found-row.tsx';
import { toAddress } from './search-sources.ts';
import * as styles from './sources-search.css.ts';
import { useSourcesSearch } from './use-sources-search.ts';

export interface SourcesSearchFieldProps {
  existingSourcesUUIDs: ReadonlySet<string>;
  /**
   * Sources that fail this are still listed, but as disabled rows with a notice.
   */
  isSearchResultSupported: (source: ChatSource) => boolean;
  onAdd: (source: ChatSource) => void;
  /** Called with what is looked for, at most once a second. */
  onSearch?: (query: string) => void;
  /** Also takes links of which the search knows nothing. */
  allowUningestedUrlsAsSources?: boolean;
  /** Lets users look into shared folders and choose single files. */
  scopedFolderSearchEnabled?: boolean;
  /** While something else is wanted there, such as files that are being dropped. */
  closeResultsOnDragDrop?: boolean;
  /** Leaves the keyboard where it is: there are other fields beside this one. */
  isQuiet?: boolean;
  /** Stands beside the field. */
  children?: ReactNode;
}

/** Finds documents and links, and offers them below the field. */
export function SourcesSearchField({
  existingSourcesUUIDs,
  isSearchResultSupported,
  onAdd,
  onSearch,
  allowUningestedUrlsAsSources = false,
  scopedFolderSearchEnabled = false,
  closeResultsOnDragDrop = false,
  isQuiet = false,
  children,
}: SourcesSearchFieldProps) {
  const { t } = useTranslation();
  // Anchors the dropdown and serves to find the input. `children` stand after the field inside it,
  // so an input among them isn't the first match.
  const frameRef = useRef<HTMLDivElement>(null);
  const typeaheadRef = useRef<TypeaheadHandle>(null);
  // Acts when the flag turns true. Nothing opens the results again when it turns false.
  useEffect(() => {
    if (closeResultsOnDragDrop) typeaheadRef.current?.closeResults({ autoFocus: false });
  }, [closeResultsOnDragDrop]);
  const [query, setQuery] = useState('');
  const [apps, setApps] = useState<readonly SearchFilter[]>([]);
  const [folder, setFolder] = useState<ExploredFolder>();
  /** Narrows what is in the folder. The query stays for the way back. */
  const [fileName, setFileName] = useState('');
  const inFolder = useFolderSources(folder);
  const { usable, unusable, isLoading, isUrl } = useSourcesSearch({
    query,
    apps,
    existingSourcesUUIDs,
    isSearchResultSupported,
    onSearch,
  });
  // Counts unusable hits too, so a document that was found but can't be read isn't offered a
  // second time as a bare link.
  const isEmpty = usable.length + unusable.length === 0;
  const focusInput = () => frameRef.current?.querySelector('input')?.focus();
  // `toLinkSource` makes a new object with a random uuid on each call. The memo keeps both stable
  // while the query stays the same: the row's key contains the uuid, and `isLink` compares by
  // identity.
  const link = useMemo(() => toLinkSource(query.trim()), [query]);
  const newLink = isEmpty && isUrl && allowUningestedUrlsAsSources ? link : undefined;
  // Enters a folder, or leaves it when given undefined. The file name is cleared both ways, so
  // that a filter typed in one folder doesn't hide files in the next.
  const explore = (next: ExploredFolder | undefined) => {
    setFolder(next);
    setFileName('');
    focusInput();
  };

  // Used both in the empty prompt and above the results, so the way back remains while a folder
  // loads, is empty or has failed.
  const folderHead = folder && (
    <FolderHead name={inFolder.name} onLeave={() => explore(undefined)} />
  );
  // In a folder the typed text matches anywhere in the name, whatever its case: " rep" keeps
  // "Report.pdf", and an empty text keeps all names. Outside, `newLink` exists only when the other
  // two lists are empty, so it is then the sole row.
  const rows = folder
    ? inFolder.sources.filter(
        (source) =>
          !existingSourcesUUIDs.has(getChatSourceUuid(source) ?? '') &&
          nameOfSource(source).toLowerCase().includes(fileName.trim().toLowerCase()),
      )
    : [...usable, ...(newLink ? [newLink] : []), ...unusable];
  const isWaiting = folder ? inFolder.status === 'loading' : isLoading;
  // The count is withheld while loading, when the rows aren't final yet.
  useFoundAnnounced(folder ? fileName : query, isWaiting ? undefined : rows.length);
  // An empty query outside a folder gives no reason, so a field in which nothing was typed doesn't
  // claim that nothing was found.
  const reason = folder ? explainNoFiles(inFolder) : query.trim() !== '' && noResults;
  // Also decides what the container shows: anything truthy here makes it take the empty prompt in
  // place of the results.
  const prompt = isWaiting ? (
    <LoadingRows />
  ) : (
    rows.length === 0 && reason && <div className={styles.nothing}>{t(reason)}</div>
  );
  return (
    <Typeahead.Wrapper<ChatSource>
      wrapperRef={typeaheadRef}
      shouldHighlightFirstRow
      // What stands below is wanted first.
      openMenuOnFocus={false}
      hasMaxHeight={380}
      onSelection={(source) => {
        // The folder stays open and lists all its files again. The query is kept, but its text
        // gets selected below, so the next key replaces it.
        setFileName('');
        onAdd(source);
        // Whoever looks for the next one types on.
        frameRef.current?.querySelector('input')?.select();
      }}
    >
      {({ getTriggerProps, getContentProps, openMenu, closeMenu }) => (
        <>
          <div ref={frameRef} className={styles.search}>
            <TextInput.Container size="large" className={styles.field}>
              <TextInput.Accessory position="start">
                <UIIcon src={Search} />
              </TextInput.Accessory>
              {apps.length > 0 && (
                <span className={styles.apps}>
                  {apps.map((app) => (
                    <Chip
                      key={app.id}
                      size="small"
                      aria-label={nameOfApp(app)}
                      title={nameOfApp(app)}
                      onDelete={() => setApps(apps.filter((other) => other !== app))}
                    >
                      <Chip.IconAccessory>
                        <FilterIcon filter={app} size={14} />
                      </Chip.IconAccessory>
                    </Chip>
                  ))}
                </span>
              )}
              <TextInput.Input
                autoFocus={!isQuiet}
                aria-label={t('search')}
                placeholder={t('compose_sources_search_input_placeholder')}
                data-testid="SourcesSearch-input"
                {...getTriggerProps({
                  value: folder ? fileName : query,
                  // One input serves both modes. In a folder the query isn't touched, so leaving
                  // brings back the earlier search.
                  onChange: ({ currentTarget: { value } }) =>
                    folder ? setFileName(value) : setQuery(value),
                  // Needed because focus alone doesn't open the results.
                  onClick: () => openMenu({ autoFocus: false }),
                  onKeyDown: ({ key }) => {
                    // The key is heard before the input changes. With "a" typed, the first
                    // Backspace only deletes it, and the second one leaves the folder.
                    if (folder && !fileName && key === 'Backspace') explore(undefined);
                  },
                })}
              />
              <TextInput.Accessory position="end">
                {(query || folder) && (
                  <IconButton
                    variant="borderless"
                    size="small"
                    aria-label={t('clear_search')}
                    onMouseDown={(event) => event.preventDefault()}
                    onClick={() => {
                      // The chosen apps stay. `explore` also clears the file name and focuses the
                      // input.
                      setQuery('');
                      explore(undefined);
                    }}
                  >
                    <UIIcon src={Close} />
                  </IconButton>
                )}
                <AppFilter
                  apps={apps}
                  disabled={folder !== undefined}
                  onChange={setApps}
                  onToggle={({ isOpen }) => {
                    // Keeps the results and the filter menu from being open at the same time.
                    if (isOpen) closeMenu({ autoFocus: false });
                    else {
                      focusInput();
                      // Chosen apps give results even without a query, so there is something to
                      // show.
                      if (apps.length > 0) openMenu({ autoFocus: false });
                    }
                  }}
                />
              </TextInput.Accessory>
            </TextInput.Container>
            {children}
          </div>
          <Typeahead.Container
            {...getContentProps({ 'aria-label': t('compose_sources_search_title') })}
            triggerRef={frameRef}
            isEmptyQuery={Boolean(prompt)}
            emptyPrompt={
              <>
                {folderHead}
                {prompt}
              </>
            }
          >
            {folderHead}
            <Typeahead.Results
              results={rows}
              renderRow={(source: ChatSource) => {
                // Stays undefined when looking into folders is turned off or the source is no
                // shared folder, and the row then gets no button for it.
                const inside = scopedFolderSearchEnabled ? toExploredFolder(source) : undefined;
                // Rows of a folder aren't sorted into usable and unusable beforehand, so each is
                // checked here. Outside a folder, being the same object as one in `unusable`
                // decides.
                return (
                  <FoundRow
                    key={`${source.type}-${getChatSourceUuid(source)}`}
                    source={source}
                    query={folder ? fileName : query}
                    isUsable={folder ? isSearchResultSupported(source) : !unusable.includes(source)}
                    isLink={source === newLink}
                    onOpen={focusInput}
                    onExplore={inside && (() => explore(inside))}
                  />
                );
              }}
            />
          </Typeahead.Container>
        </>
      )}
    </Typeahead.Wrapper>
  );
}

const noResults = 'compose_sources_no_results_description';

/** Nothing is said of a folder that can't be read. */
function explainNoFiles({ sources, status }: FolderSources): PlainMessageKey | undefined {
  if (status === 'failed') return undefined;
  // `sources` is the list before the file name narrows it. Zero entries mean that the folder
  // itself is empty; otherwise only the filter matched nothing.
  return sources.length === 0 ? 'add_content_module_empty_folder_message' : noResults;
}

/** Names the folder that the user looks into, and leads back to what was found. */
function FolderHead({ name, onLeave }: { name: string; onLeave: () => void }) {
  const { t } = useTranslation();
  return (
    <div className={styles.folder}>
      <IconButton
        variant="borderless"
        size="small"
        tabIndex={-1}
        aria-label={t('back')}
        onClick={onLeave}
      >
        <UIIcon src={ChevronLeft} />
      </IconButton>
      <UIIcon src={Folder} />
      <span className={styles.folderName}>{name}</span>
    </div>
  );
}

/**
 * Falls back to the id for other kinds of filters and for connectors whose name is missing or
 * empty.
 */
function nameOfApp({ id, type, parameters }: SearchFilter): string {
  return (type === 'connector' && parameters.displayName) || id;
}

/**
 * The widths also serve as React keys, so they must differ from each other. The second bar of a
 * row is half as wide: 180 gives 90.
 */
const loadingWidths = [180, 240, 210, 260];

function LoadingRows() {
  const { t } = useTranslation();
  return (
    <div role="status" aria-label={t('loading')}>
      {loadingWidths.map((width) => (
        <div key={width} className={styles.loading}>
          <Skeleton.Box width={24} height={24} withBorderRadius="small" />
          <div className={styles.loadingTexts}>
            <Skeleton.Box width={width} height={10} />
            <Skeleton.Box width={width / 2} height={8} />
          </div>
        </div>
      ))}
    </div>
  );
}

/** A link that was typed, whose document is read when the message is sent. */
function toLinkSource(text: string): ChatSource {
  const url = toAddress(text);
  return {
    type: 'vesk_search_result',
    searchResult: {
      title: text,
      url,
      uuid: crypto.randomUUID(),
      record_type: { '.tag': 'other' },
      connector_info: {
        display_name: siteOf(url)[0] ?? text,
        connector_type: { '.tag': 'other' },
        connector_id: 'unknown',
        connector_name: 'unknown',
      },
    },
  };
}
