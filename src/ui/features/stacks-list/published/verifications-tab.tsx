/*
 * Renders the table of content that colleagues vouch for, with its loading, error and empty states
 * and a button for further pages. The rows come from useContentVerifications and live in the query
 * cache; the tab itself keeps only which row is being edited or removed. A click in the table sets
 * one of these two states, which mounts the matching dialog. When the dialog reports success,
 * updateSavedVerification patches the cached pages, so the table changes without being fetched
 * again.
 */
import { useState } from 'react';
import type { SearchPerson } from '#api/records/search-hit.ts';
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Edit, Trash } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Table } from '#ui/design/table/table.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { ConnectorIcon } from '#ui/features/results/entry.ts';
import { EmptyTabText } from './empty-tab-text.tsx';
import * as styles from './published-content.css.ts';
import { useContentVerifications, type VerifiedContent } from './use-verifications.ts';
import { EditVerificationDialog, RemoveVerificationDialog } from './verification-dialogs.tsx';

/** What somebody at the company vouches for. */
export function VerificationsTab() {
  const { t } = useTranslation();
  const verifications = useContentVerifications();
  const { rows, isError, isFetching, hasNextPage, refetch, fetchNextPage } = verifications;
  // Both hold the row as it was when clicked, and a dialog is there just as long as its state is
  // set. They keep the whole row instead of its uuid, because the dialogs also need the title, the
  // connector and the curation.
  const [edited, setEdited] = useState<VerifiedContent>();
  const [removed, setRemoved] = useState<VerifiedContent>();
  // Only a failure with nothing loaded replaces the tab. When a refetch or a further page fails,
  // `rows` still holds what came before, and the table stays.
  if (isError && !rows) {
    return (
      <div role="alert" className={styles.notice}>
        <Text isBold>{t('error')}</Text>
        <Text color="subtle">{t('verifications_table_error')}</Text>
        <Button variant="outline" onClick={() => void refetch()}>
          {t('verifications_error_retry')}
        </Button>
      </div>
    );
  }
  // `rows` is undefined until the first page arrives, so comparing its length with 0 keeps the
  // empty text away until there is an answer. The spinner stands for a first load, a refetch and a
  // further page alike, and the button for more is hidden meanwhile, so that it can't be clicked
  // twice for the same page.
  return (
    <>
      {rows && rows.length > 0 && (
        <VerificationsTable rows={rows} onEdit={setEdited} onRemove={setRemoved} />
      )}
      <div className={styles.notice}>
        {isFetching ? (
          <Spinner aria-valuetext={t('loading')} />
        ) : (
          rows?.length === 0 && (
            <EmptyTabText surface="published_content_verifications">
              {t('verifications_table_empty_state')}
            </EmptyTabText>
          )
        )}
        {hasNextPage && !isFetching && (
          <Button variant="outline" onClick={() => void fetchNextPage()}>
            {t('verifications_load_more')}
          </Button>
        )}
      </div>
      {edited && (
        <EditVerificationDialog
          content={edited}
          onClose={() => setEdited(undefined)}
          onSaved={(curation) => {
            // saveVerification may answer undefined, and updateSavedVerification takes an
            // undefined curation as a removal. Without this check a successful save could make the
            // row vanish.
            if (curation) verifications.updateSavedVerification(edited.uuid, curation);
          }}
        />
      )}
      {removed && (
        <RemoveVerificationDialog
          content={removed}
          onClose={() => setRemoved(undefined)}
          onRemoved={() => verifications.updateSavedVerification(removed.uuid, undefined)}
        />
      )}
    </>
  );
}

interface VerificationsTableProps {
  rows: readonly VerifiedContent[];
  onEdit: (content: VerifiedContent) => void;
  onRemove: (content: VerifiedContent) => void;
}

function VerificationsTable({ rows, onEdit, onRemove }: VerificationsTableProps) {
  const { t } = useTranslation();
  return (
    <Table aria-label={t('verifications_table_title')} hasDividers hasFixedColumns>
      <Table.Header>
        <Table.Row>
          <Table.HeaderCell>{t('verifications_table_header_title')}</Table.HeaderCell>
          <Table.HeaderCell style={{ width: 200 }}>
            {t('verifications_table_header_created_by')}
          </Table.HeaderCell>
          <Table.HeaderCell style={{ width: 200 }}>
            {t('verifications_table_header_updated_by')}
          </Table.HeaderCell>
          <Table.HeaderCell style={{ width: 96 }} />
        </Table.Row>
      </Table.Header>
      <Table.Body>
        {rows.map((content) => {
          const { uuid, title, connectorName, curation } = content;
          // Both buttons share one shape, with `run` taking the row. `label` is also the React key
          // further down, so it must differ between the entries.
          const tools = [
            { label: t('verification_edit_label'), icon: Edit, run: onEdit },
            { label: t('verification_delete_label'), icon: Trash, run: onRemove },
          ];
          // The whole row opens the editor, so the edit button is a second way to the same dialog.
          // The buttons' labels include the title, which tells them apart from those of other
          // rows.
          return (
            <Table.Row key={uuid} onClick={() => onEdit(content)}>
              <Table.Cell isRowHeader>
                <span className={styles.cell}>
                  <ConnectorIcon connectorName={connectorName} size={24} />
                  <span className={styles.name}>{title}</span>
                </span>
              </Table.Cell>
              <Table.Cell>
                <PersonAndDay person={curation?.created_by} timeMs={curation?.created_at_ms} />
              </Table.Cell>
              <Table.Cell>
                <PersonAndDay person={curation?.updated_by} timeMs={curation?.updated_at_ms} />
              </Table.Cell>
              <Table.Cell align="end">
                <span className={styles.cell}>
                  {tools.map(({ label, icon, run }) => (
                    <Tooltip key={label} title={label} ariaDescription="">
                      <IconButton
                        variant="borderless"
                        size="small"
                        aria-label={`${label}: ${title}`}
                        onClick={(event) => {
                          // The button lies inside the clickable row. Without this, a click on the
                          // trash icon would bubble up and call `onEdit` too, and both dialogs
                          // would open.
                          event.stopPropagation();
                          run(content);
                        }}
                      >
                        <UIIcon src={icon} size="small" />
                      </IconButton>
                    </Tooltip>
                  ))}
                </span>
              </Table.Cell>
            </Table.Row>
          );
        })}
      </Table.Body>
    </Table>
  );
}

interface PersonAndDayProps {
  person: SearchPerson | undefined;
  timeMs: number | undefined;
}

/**
 * Shows who and when on two lines. Either may be missing: without a person the first line is
 * empty, without a time the second is left out.
 */
function PersonAndDay({ person, timeMs }: PersonAndDayProps) {
  const format = new Intl.DateTimeFormat(getUiLocale(), { dateStyle: 'medium' });
  // `||` lets an empty display name fall back to the email, which `??` would not. The time is
  // compared with undefined, so that 0 still counts as a date.
  return (
    <span className={styles.twoLines}>
      <span className={styles.name}>{person?.display_name || person?.email}</span>
      {timeMs !== undefined && <span className={styles.quiet}>{format.format(timeMs)}</span>}
    </span>
  );
}
