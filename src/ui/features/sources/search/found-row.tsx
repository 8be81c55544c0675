/*
 * Renders one result of the search for sources: an icon, the texts, and buttons that open the
 * source or look into it as a folder. A row that can't be used is disabled and dimmed, and shows a
 * notice and an info sign in place of the buttons. Choosing the row hands its `value` to the
 * surrounding typeahead, so the buttons must keep their clicks from reaching it.
 */
import { type ChatSource, getChatSourceUrl } from '#chat-model/chat-source.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { openExternalUrl } from '#runtime/service-clients/open-external-url.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { External, Folder, Link } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import { ChatSourceIcon } from '../rows/chat-source-icon.tsx';
import * as rowStyles from '../rows/source-row.css.ts';
import { SourceTexts } from '../rows/source-texts.tsx';
import * as styles from './sources-search.css.ts';

export interface FoundRowProps {
  source: ChatSource;
  query: string;
  isUsable: boolean;
  /** The source is a typed link of which nothing more is known. */
  isLink: boolean;
  onOpen: () => void;
  /** Looks into the folder. Absent for everything else. */
  onExplore?: (() => void) | undefined;
}

/** Something that can be added as a source. */
export function FoundRow({ source, query, isUsable, isLink, onOpen, onExplore }: FoundRowProps) {
  const { t } = useTranslation();
  // A file may come without an address, and then the button that opens it is left out.
  const url = source.type === 'kqz_file' ? source.url : getChatSourceUrl(source);
  return (
    <Typeahead.Row
      value={source}
      disabled={!isUsable}
      className={styles.row}
      onKeyDown={({ key }) => {
        // The buttons can't be reached with the Tab key, so this is the way into a folder by
        // keyboard. On rows without `onExplore` the key does nothing extra.
        if (key === 'ArrowRight') onExplore?.();
      }}
    >
      <span className={rowStyles.icon} data-is-quiet={!isUsable}>
        {isLink ? <UIIcon src={Link} /> : <ChatSourceIcon source={source} size={24} />}
      </span>
      <SourceTexts
        source={source}
        query={query}
        isQuiet={!isUsable}
        notice={isUsable ? undefined : t('compose_source_unsupported_error')}
      />
      {isUsable && url && !isLink && (
        <RowAction
          icon={External}
          label={t('compose_source_row_open_button_label')}
          onClick={() => {
            // The caller hears of it after the address is opened. The search field uses that to
            // put the focus back into its input.
            openExternalUrl(url);
            onOpen();
          }}
        />
      )}
      {isUsable && onExplore && (
        <RowAction
          icon={Folder}
          label={t('compose_source_row_explore_folder_button_label')}
          onClick={onExplore}
        />
      )}
      {!isUsable && (
        <span className={styles.sign}>
          <UIIcon src={Info} />
        </span>
      )}
    </Typeahead.Row>
  );
}

interface RowActionProps {
  /**
   * Taken from the props of `UIIcon`, so the two types can't drift apart.
   */
  icon: Parameters<typeof UIIcon>[0]['src'];
  label: string;
  onClick: () => void;
}

function RowAction({ icon, label, onClick }: RowActionProps) {
  return (
    <Tooltip title={label}>
      <IconButton
        variant="borderless"
        size="small"
        tabIndex={-1}
        aria-label={label}
        onClick={(event) => {
          // The row would add it.
          event.stopPropagation();
          onClick();
        }}
      >
        <UIIcon src={icon} />
      </IconButton>
    </Tooltip>
  );
}
