import { type ReactNode, useMemo, useRef, useState } from 'react';
import type { SearchFilter } from '#api/search-filter.ts';
import { type ChatSource, getChatSourceUrl, getChatSourceUuid } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Close, Info, Search } from '#ui/design/icons/component-glyphs.ts';
import { External, Link } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Skeleton } from '#ui/design/skeleton/skeleton.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import { FilterIcon } from '#ui/features/results/entry.ts';
import { ChatSourceIcon } from '../rows/chat-source-icon.tsx';
import { siteOf } from '../rows/shown-source.ts';
import * as rowStyles from '../rows/source-row.css.ts';
import { SourceTexts } from '../rows/source-texts.tsx';
import { AppFilter } from './app-filter.tsx';
import { toAddress } from './search-sources.ts';
import * as styles from './sources-search.css.ts';
import { useSourcesSearch } from './use-sources-search.ts';

export interface SourcesSearchFieldProps {
  addedUuids: ReadonlySet<string>;
  isSupported: (source: ChatSource) => boolean;
  onAdd: (source: ChatSource) => void;
  /** Hears of what is looked for, at most once a second. */
  onSearch?: (query: string) => void;
  /** Takes links too of which the search knows nothing. */
  acceptsUnknownLinks?: boolean;
  /** Stands beside the field. */
  children?: ReactNode;
}

/** Finds documents and links, and offers them below the field. */
export function SourcesSearchField({
  addedUuids,
  isSupported,
  onAdd,
  onSearch,
  acceptsUnknownLinks = false,
  children,
}: SourcesSearchFieldProps) {
  const { t } = useTranslation();
  const frameRef = useRef<HTMLDivElement>(null);
  const [query, setQuery] = useState('');
  const [apps, setApps] = useState<readonly SearchFilter[]>([]);
  const { usable, unusable, isLoading, isUrl } = useSourcesSearch({
    query,
    apps,
    addedUuids,
    isSupported,
    onSearch,
  });
  const isEmpty = usable.length + unusable.length === 0;
  const focusInput = () => frameRef.current?.querySelector('input')?.focus();
  const link = useMemo(() => toLinkSource(query.trim()), [query]);
  const newLink = isEmpty && isUrl && acceptsUnknownLinks ? link : undefined;
  const notice = isLoading ? (
    <LoadingRows />
  ) : (
    isEmpty &&
    !newLink &&
    query.trim() !== '' && (
      <div className={styles.nothing}>{t('compose_sources_no_results_description')}</div>
    )
  );
  return (
    <Typeahead.Wrapper<ChatSource>
      shouldHighlightFirstRow
      // What stands below is wanted first.
      openMenuOnFocus={false}
      hasMaxHeight={380}
      onSelection={onAdd}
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
                autoFocus
                aria-label={t('search')}
                placeholder={t('compose_sources_search_input_placeholder')}
                data-testid="SourcesSearch-input"
                {...getTriggerProps({
                  value: query,
                  onChange: (event) => setQuery(event.currentTarget.value),
                  onClick: () => openMenu({ autoFocus: false }),
                })}
              />
              <TextInput.Accessory position="end">
                {query && (
                  <IconButton
                    variant="borderless"
                    size="small"
                    aria-label={t('clear_search')}
                    onMouseDown={(event) => event.preventDefault()}
                    onClick={() => {
                      setQuery('');
                      focusInput();
                    }}
                  >
                    <UIIcon src={Close} />
                  </IconButton>
                )}
                <AppFilter
                  apps={apps}
                  onChange={setApps}
                  onToggle={({ isOpen }) => {
                    if (isOpen) closeMenu({ autoFocus: false });
                    else {
                      focusInput();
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
            isEmptyQuery={Boolean(notice)}
            emptyPrompt={notice}
          >
            <Typeahead.Results
              results={[...usable, ...(newLink ? [newLink] : []), ...unusable]}
              renderRow={(source: ChatSource) => (
                <FoundRow
                  key={`${source.type}-${getChatSourceUuid(source)}`}
                  source={source}
                  query={query}
                  isUsable={!unusable.includes(source)}
                  isLink={source === newLink}
                  onOpen={focusInput}
                />
              )}
            />
          </Typeahead.Container>
        </>
      )}
    </Typeahead.Wrapper>
  );
}

function nameOfApp({ id, type, parameters }: SearchFilter): string {
  return (type === 'connector' && parameters.displayName) || id;
}

interface FoundRowProps {
  source: ChatSource;
  query: string;
  isUsable: boolean;
  /** Of which nothing more is known. */
  isLink: boolean;
  onOpen: () => void;
}

function FoundRow({ source, query, isUsable, isLink, onOpen }: FoundRowProps) {
  const { t } = useTranslation();
  const url = getChatSourceUrl(source);
  const unsupported = t('compose_source_unsupported_error');
  return (
    <Typeahead.Row value={source} disabled={!isUsable} className={styles.row}>
      <span className={rowStyles.icon} data-is-quiet={!isUsable}>
        {isLink ? <UIIcon src={Link} /> : <ChatSourceIcon source={source} size={24} />}
      </span>
      <SourceTexts
        source={source}
        query={query}
        isQuiet={!isUsable}
        notice={isUsable ? undefined : unsupported}
      />
      {isUsable && url && !isLink && (
        <Tooltip title={t('compose_source_row_open_button_label')}>
          <IconButton
            variant="borderless"
            size="small"
            tabIndex={-1}
            aria-label={t('compose_source_row_open_button_label')}
            onClick={(event) => {
              // The row would add it.
              event.stopPropagation();
              openExternalUrl(url);
              onOpen();
            }}
          >
            <UIIcon src={External} />
          </IconButton>
        </Tooltip>
      )}
      {!isUsable && (
        <span className={styles.sign}>
          <UIIcon src={Info} />
        </span>
      )}
    </Typeahead.Row>
  );
}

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
