/*
 * Draws the line on a card that says whom an item is from. The label and avatar come from
 * getLibraryAttribution, which weighs the item against the signed-in account; the user's own items
 * also get an icon with a tooltip for who has access. The avatar is a component of its own because
 * the opened item shows it too.
 */
import { useTranslation } from '#i18n/use-translation.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { Building, Lock } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import { type Attribution, getLibraryAttribution } from './attribution.ts';
import * as styles from './items.css.ts';
import type { LibraryItem } from './library-item.ts';

/** On a card: whom the item is from, and who else can use what is the user's. */
export function ItemByline({ item }: { item: LibraryItem }) {
  const { t } = useTranslation();
  const { avatar, labelKey } = getLibraryAttribution(item, useAccount());
  // Matters only for owned items: a colleague's team item makes this true as well, but gets no
  // icon.
  const isShared = item.accessType === 'team';
  return (
    <span className={styles.byline}>
      <AttributionAvatar avatar={avatar} />
      {t(labelKey)}
      {item.isOwned && (
        <Tooltip
          placement="top"
          openHoverDelay={500}
          title={t(isShared ? 'ai_tool_library_company_access' : 'ai_tool_library_only_you_access')}
        >
          <span className={styles.access}>
            <UIIcon src={isShared ? Building : Lock} width={13} height={13} />
          </span>
        </Tooltip>
      )}
    </span>
  );
}

export function AttributionAvatar({ avatar }: Pick<Attribution, 'avatar'>) {
  // Built-in items have no avatar, so their label stands alone.
  if (!avatar) return null;
  return (
    <Avatar size="xsmall" hasNoOutline alt="" src={avatar.photoUrl}>
      {avatar.text}
    </Avatar>
  );
}
