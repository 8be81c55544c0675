/*
 * Lists the published stacks in a sortable table and holds the two ways to change them. The header
 * button opens a dialog to choose a stack, and the button in a row sets the stack that a
 * confirmation asks about; both end in `usePublishing`, which shows progress and failure itself
 * and refreshes the list. The table keeps nothing but its sort order, so a change appears once
 * `usePublishedStacks` gives new stacks.
 */
import { useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { getUiLocale } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getInitials } from '#runtime/text/person-name.ts';
import { getStackName, toStackMemberSummaries } from '#stack-model/stack-summaries.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { ConfirmationDialog } from '#ui/design/modal/confirmation-dialog.tsx';
import { Spinner } from '#ui/design/progress/spinner.tsx';
import { Table } from '#ui/design/table/table.tsx';
import { avatarOf } from '#ui/features/results/entry.ts';
import {
  accessLevelLabel,
  audienceIcon,
  StackTile,
  shareAudienceOf,
  usePublishedStacks,
} from '#ui/features/stacks/entry.ts';
import { useOpenStack } from '../cards/use-open-stack.ts';
import { EmptyTabText } from './empty-tab-text.tsx';
import { PublishStackDialog } from './publish-stack-dialog.tsx';
import * as styles from './published-content.css.ts';
import { usePublishing } from './use-publishing.ts';

/** The stacks that the whole company sees. */
export function PublishedStacksTab() {
  const { t } = useTranslation();
  // `isLoaded` matters only while there are no stacks: it tells an empty list from one that is
  // still on its way.
  const { stacks, isLoaded } = usePublishedStacks();
  const { publish, unpublish } = usePublishing();
  const [isChoosing, setIsChoosing] = useState(false);
  // The stack that the confirmation is about. It also serves as the open state: undefined means
  // that the dialog is closed.
  const [leaving, setLeaving] = useState<Stack>();
  return (
    <>
      <div className={styles.head}>
        <span>{t('published_content_subtitle')}</span>
        <Button
          variant="primary"
          withIconStart={<UIIcon src={Plus} size="small" />}
          onClick={() => setIsChoosing(true)}
        >
          {t('publish_button_text')}
        </Button>
      </div>
      {stacks.length > 0 ? (
        <PublishedStacksTable stacks={stacks} onUnpublish={setLeaving} />
      ) : (
        <div className={styles.notice}>
          {isLoaded ? (
            <EmptyTabText surface="published_content_page">
              {t('published_content_empty_state_text')}
            </EmptyTabText>
          ) : (
            <Spinner aria-valuetext={t('loading')} />
          )}
        </div>
      )}
      {isChoosing && (
        <PublishStackDialog
          published={stacks}
          onClose={() => setIsChoosing(false)}
          onPublish={(stack) => {
            // The dialog closes at once and doesn't wait for the cloud; from then on the snackbar
            // tells how it goes.
            setIsChoosing(false);
            void publish(stack);
          }}
        />
      )}
      <ConfirmationDialog
        isOpen={leaving !== undefined}
        title={t('unpublish_stack_confirm_title')}
        description={t('unpublish_stack_confirm_subtitle')}
        primaryButtonText={t('unpublish')}
        secondaryButtonText={t('cancel')}
        onSecondaryButtonClick={() => setLeaving(undefined)}
        onPrimaryButtonClick={() => {
          // The stack is handed over before the state is cleared. The confirmation closes right
          // away, and the row stays until the list has been refreshed.
          if (leaving) void unpublish(leaving);
          setLeaving(undefined);
        }}
      />
    </>
  );
}

type Column = 'content' | 'publisher' | 'date';

/**
 * What a column is compared by, which needn't be what its cell shows. Texts are put in lower case,
 * as a plain comparison would place "Zoo" before "apple". Dates are compared as milliseconds, not
 * as the formatted day. A column must give the same type for each stack, since the comparison uses
 * `<` and `>`.
 */
const sortValues: Record<Column, (stack: Stack) => string | number> = {
  content: (stack) => getStackName(stack).toLowerCase(),
  publisher: ({ publish_data }) => publish_data?.actor?.display_name?.toLowerCase() ?? '',
  date: ({ publish_data }) => publish_data?.ts_ms ?? 0,
};

interface PublishedStacksTableProps {
  stacks: readonly Stack[];
  onUnpublish: (stack: Stack) => void;
}

/**
 * Sorting happens at each render from the stacks as they were received, so a refreshed list takes
 * on the current order by itself.
 */
function PublishedStacksTable({ stacks, onUnpublish }: PublishedStacksTableProps) {
  const { t } = useTranslation();
  const open = useOpenStack('published_content');
  // The first click on the date header therefore turns the order to descending, while a click on
  // another header starts that column ascending.
  const [sort, setSort] = useState<{ column: Column; direction: 'asc' | 'desc' }>({
    column: 'date',
    direction: 'asc',
  });
  const read = sortValues[sort.column];
  const sign = sort.direction === 'asc' ? 1 : -1;
  // The number is given before sorting and stays with its stack: if Old and New are received in
  // this order, sorting by content shows New with 2 above Old with 1. Mapping also makes a new
  // array, without which `sort` would reorder the caller's list in place.
  const rows = stacks
    .map((stack, index) => ({ stack, position: index + 1 }))
    .sort((a, b) => {
      const [one, other] = [read(a.stack), read(b.stack)];
      // Gives -1, 0 or 1 for texts and numbers alike. For "new" and "old" it is 0 - 1 = -1, so
      // "new" comes first; descending, the sign makes it 1. Equal values give 0 and keep the order
      // they were received in, whichever the direction.
      return sign * (Number(one > other) - Number(one < other));
    });
  // Spread into the header cell of each column that can be sorted. Just one of them has a
  // direction at a time; the others say "none".
  const sortable = (column: Column) => ({
    sortDirection: sort.column === column ? sort.direction : ('none' as const),
    onSort: () =>
      setSort({
        column,
        direction: sort.column === column && sort.direction === 'asc' ? 'desc' : 'asc',
      }),
  });
  const dayFormat = new Intl.DateTimeFormat(getUiLocale(), { month: 'long', day: 'numeric' });
  // Two columns are hidden in a narrow window. The class has to be on both the header cell and the
  // body cell of such a column, or the remaining cells would move under the wrong headers.
  return (
    <Table aria-label={t('published_content_title')} hasDividers hasFixedColumns>
      <Table.Header>
        <Table.Row>
          <Table.HeaderCell style={{ width: 44 }} />
          <Table.HeaderCell {...sortable('content')}>{t('content')}</Table.HeaderCell>
          <Table.HeaderCell className={styles.wideOnly} style={{ width: 84 }}>
            {t('content_type_filter_title')}
          </Table.HeaderCell>
          <Table.HeaderCell className={styles.wideOnly} style={{ width: 112 }}>
            {t('permissions')}
          </Table.HeaderCell>
          <Table.HeaderCell {...sortable('publisher')} style={{ width: 156 }}>
            {t('publisher')}
          </Table.HeaderCell>
          <Table.HeaderCell {...sortable('date')} style={{ width: 112 }}>
            {t('date')}
          </Table.HeaderCell>
          <Table.HeaderCell style={{ width: 104 }} />
        </Table.Row>
      </Table.Header>
      <Table.Body>
        {rows.map(({ stack, position }) => {
          // A stack may come without publishing data or without an actor. The row then shows no
          // avatar and says that nobody published it.
          const { actor, ts_ms: publishedMs = 0 } = stack.publish_data ?? {};
          const accessLevel = stack.sharing_data?.shared_link?.access_level;
          // The audience only picks the icon. The text beside it is worked out from the publishing
          // data, the link's access level and the number of members.
          const audience = shareAudienceOf(stack.publish_data, accessLevel);
          const members = toStackMemberSummaries(stack).length;
          return (
            <Table.Row key={stack.sharing_id ?? position} onClick={() => open(stack)}>
              <Table.Cell>{position}</Table.Cell>
              <Table.Cell isRowHeader>
                <span className={styles.cell}>
                  <StackTile stack={stack} size={24} />
                  <span className={styles.name}>{getStackName(stack)}</span>
                </span>
              </Table.Cell>
              <Table.Cell className={styles.wideOnly}>{t('stack_result_subtext_title')}</Table.Cell>
              <Table.Cell className={styles.wideOnly}>
                <span className={styles.cell}>
                  <UIIcon src={audienceIcon(audience, false)} size="small" />
                  {accessLevelLabel(stack.publish_data, accessLevel, members, false)}
                </span>
              </Table.Cell>
              <Table.Cell>
                <span className={styles.cell}>
                  {actor?.display_name && (
                    <Avatar
                      size="small"
                      hasNoOutline
                      alt=""
                      {...avatarOf({
                        email: actor.email,
                        displayName: actor.display_name,
                        profilePhotoUrl: actor.profile_photo_url,
                      })}
                    >
                      {getInitials(actor.display_name).slice(0, 1)}
                    </Avatar>
                  )}
                  <span className={styles.name}>{actor?.display_name || t('nobody')}</span>
                </span>
              </Table.Cell>
              <Table.Cell>{dayFormat.format(publishedMs)}</Table.Cell>
              <Table.Cell align="end">
                <Button
                  variant="transparent"
                  size="small"
                  aria-label={`${t('unpublish')}: ${getStackName(stack)}`}
                  onClick={(event) => {
                    // The whole row opens its stack on a click. Without this, the button would
                    // open the stack as well as ask about unpublishing it.
                    event.stopPropagation();
                    onUnpublish(stack);
                  }}
                >
                  {t('unpublish')}
                </Button>
              </Table.Cell>
            </Table.Row>
          );
        })}
      </Table.Body>
    </Table>
  );
}
