/*
 * Draws a panel below its anchor with the total number of guests, a row for each known one and, if
 * some are left over, a last row that counts them. It keeps no state of its own: the owner decides
 * through `show` whether it is there, and learns from the pointer callbacks when to change that.
 * Clicks inside are stopped from bubbling through React, so the result around it doesn't take them
 * as its own.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { List } from '#ui/design/list/list.tsx';
import type { AnchorRef } from '#ui/design/overlay/anchor.ts';
import { ClickOutside } from '#ui/design/overlay/click-outside.tsx';
import { Overlay } from '#ui/design/overlay/overlay.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { Truncate } from '#ui/design/truncate/truncate.tsx';
import type { ShownPerson } from '../shown-result.ts';
import * as styles from './people.css.ts';
import { nameOf, PersonAvatar } from './person-avatar.tsx';

export interface GuestFacepileOverlayProps {
  /**
   * When false nothing is rendered, so the owner may leave the component mounted.
   */
  show: boolean;
  /** How many guests there are. */
  avatarCount: number;
  /** The guests that are known, who may be fewer. */
  avatars: readonly ShownPerson[];
  /**
   * The element that the panel is placed against and, by default, takes its width from.
   */
  triggerRef: AnchorRef;
  /**
   * True unless given; pass false to let the panel be wider or narrower than its anchor.
   */
  setSameWidthAsAnchor?: boolean;
  onPointerEnter?: () => void;
  /** A click outside calls it, too. */
  onPointerLeave: () => void;
}

/** All who are invited to an event. */
export function GuestFacepileOverlay({
  show,
  avatarCount,
  avatars,
  triggerRef,
  setSameWidthAsAnchor = true,
  onPointerEnter,
  onPointerLeave,
}: GuestFacepileOverlayProps) {
  // Called before the early return, as hooks must run on hidden renders too.
  const { t } = useTranslation();
  if (!show) return null;
  // Of 12 guests with 10 known, 2 remain, shown as "+2" and "2 others". If all are known this is 0
  // and the row is left out; a count below the number of avatars makes it negative, with the same
  // result.
  const rest = avatarCount - avatars.length;
  return (
    <Overlay
      anchorRef={triggerRef}
      placement="bottom-start"
      auto
      offsetDistance={4}
      setWidthSameAsAnchor={setSameWidthAsAnchor}
      onPointerEnter={onPointerEnter}
      onPointerLeave={onPointerLeave}
      // The row below would open.
      onClick={(event) => event.stopPropagation()}
    >
      <ClickOutside isActive shouldPropagateMouseEvents onClickOutside={onPointerLeave}>
        <div className={styles.guests}>
          <Text variant="label" size="small" isBold className={styles.guestsTitle}>
            {t('num_guests', { count: avatarCount })}
          </Text>
          <List spacing="small" isSelectable={false}>
            {avatars.map((person) => (
              <List.Item key={person.email || nameOf(person)} gap="small">
                <List.Accessory>
                  <PersonAvatar person={person} size="small" hasNoOutline />
                </List.Accessory>
                <List.Content>
                  <span className={styles.guest}>
                    <Text variant="label" size="small">
                      <Truncate>{nameOf(person)}</Truncate>
                    </Text>
                    {person.email && (
                      <Text variant="label" size="small" color="subtle">
                        <Truncate>{person.email}</Truncate>
                      </Text>
                    )}
                  </span>
                </List.Content>
              </List.Item>
            ))}
            {rest > 0 && (
              <List.Item gap="small">
                <List.Accessory>
                  <Avatar size="small" hasNoOutline>{`+${rest}`}</Avatar>
                </List.Accessory>
                <List.Content>
                  <Text variant="label" size="small">
                    {t('num_others', { count: rest })}
                  </Text>
                </List.Content>
              </List.Item>
            )}
          </List>
        </div>
      </ClickOutside>
    </Overlay>
  );
}
