/*
 * Warns people who can edit a shared stack that some of its files stay closed to them for lack of
 * rights, and lists those files on request. The banner filters the current stack's items by their
 * restriction reason and passes the result to the modal, so both speak of the same files. The
 * modal keeps no state: the banner mounts it to open it and unmounts it to close it.
 */
import { useState } from 'react';
import type { StackItem } from '#api/records/stack.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { getInitials } from '#runtime/text/person-name.ts';
import { itemDisplayTitle } from '#stack-model/link-titles.ts';
import { canEditStack, membersOf } from '#stack-model/stack.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { Banner } from '#ui/design/banner/banner.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { Modal } from '#ui/design/modal/modal.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Truncate } from '#ui/design/truncate/truncate.tsx';
import { avatarOf } from '#ui/features/results/entry.ts';
import { LinkFavicon, useCurrentStack, useCurrentStackItems } from '#ui/features/stacks/entry.ts';
import * as styles from './no-share-permissions.css.ts';

/** On a stack's page, when some files in it can't be shared along with it. */
export function NoSharePermissionsBanner() {
  const { t } = useTranslation();
  const stack = useCurrentStack();
  // Items that have not arrived yet count as none, so the banner stays away until they are there.
  const items = useCurrentStackItems()?.filter(isUnshareable) ?? [];
  const [isOpen, setIsOpen] = useState(false);
  // All hooks stand above this return, since React needs them called in the same order on each
  // render. A stack with fewer than two members is shared with nobody else, so there is nothing to
  // warn of.
  if (items.length === 0 || !canEditStack(stack) || membersOf(stack).length < 2) return null;
  return (
    <>
      <Banner type="warning">
        <Banner.Message>{t('no_share_permissions_banner_message')}</Banner.Message>
        <Banner.Actions>
          <Button variant="outline" size="small" onClick={() => setIsOpen(true)}>
            {t('view_details')}
          </Button>
        </Banner.Actions>
      </Banner>
      {isOpen && <NoSharePermissionsModal items={items} onCancel={() => setIsOpen(false)} />}
    </>
  );
}

/** What the user can't open for want of rights they can't give to others either. */
const missingRights = [
  ...['permission_denied', 'access_restricted', 'not_on_team', 'cross_team_access_disallowed'],
];

/**
 * Compares the end of the tag, so a reason with some prefix before permission_denied matches as
 * well. An item without a restriction yields an empty tag, which ends with none of the reasons and
 * therefore counts as shareable.
 */
function isUnshareable({ restriction_reason }: StackItem): boolean {
  const tag = restriction_reason?.['.tag'] ?? '';
  return missingRights.some((reason) => tag.endsWith(reason));
}

export interface NoSharePermissionsModalProps {
  /**
   * Already filtered by the banner; the modal shows each item it is given.
   */
  items: readonly StackItem[];
  /**
   * Serves the close button, the modal's own close request and the Done button alike.
   */
  onCancel: () => void;
}

/**
 * The open prop is constant, so the modal goes away only when onCancel makes the parent stop
 * rendering it. A row shows an avatar only if the creator's display name is known, because both
 * the initial and the alternative text come from it.
 */
export function NoSharePermissionsModal({ items, onCancel }: NoSharePermissionsModalProps) {
  const { t } = useTranslation();
  return (
    <Modal open isCentered width={500} withCloseButton={t('close')} onRequestClose={onCancel}>
      <Modal.Header>
        <Modal.Title size="small">{t('no_share_permissions_modal_title')}</Modal.Title>
      </Modal.Header>
      <Modal.Body>
        <Text color="subtle">{t('no_share_permissions_modal_body')}</Text>
        <div className={styles.head}>
          <span>{t('no_share_permissions_modal_body_files_column')}</span>
          <span>{t('stack_items_table_column_added_by')}</span>
        </div>
        <ul className={styles.rows}>
          {items.map((item) => (
            <li key={item.api_file_id} className={styles.row}>
              <LinkFavicon url={item.url ?? ''} size={20} />
              <Truncate location={0.5} className={styles.name}>
                {itemDisplayTitle(item)}
              </Truncate>
              {item.creator?.display_name && (
                <Avatar
                  size="small"
                  hasNoOutline
                  alt={item.creator.display_name}
                  {...avatarOf({
                    email: item.creator.email,
                    profilePhotoUrl: item.creator.profile_photo_url,
                  })}
                >
                  {getInitials(item.creator.display_name).slice(0, 1)}
                </Avatar>
              )}
            </li>
          ))}
        </ul>
      </Modal.Body>
      <Modal.Footer hasTopBorder>
        <Button variant="primary" autoFocus onClick={onCancel}>
          {t('done')}
        </Button>
      </Modal.Footer>
    </Modal>
  );
}
