/*
 * Shows a note above a shared chat that says who shared it, with photo and name, or a neutral
 * sentence when the owner is unknown. It also serves as the small header in the preview of the
 * share dialog.
 */
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { PersonAvatar } from '#ui/features/results/entry.ts';
import * as styles from './sharing.css.ts';
import { useOwnerPhoto } from './use-owner-photo.ts';

export interface SharedConversationOwner {
  displayName?: string | undefined;
  email?: string | undefined;
  profilePhotoUrl?: string | undefined;
}

/** Whose chat the user reads. */
export function SharedLinkHeader({
  owner,
  isCopy = false,
  isSmall = false,
}: {
  owner: SharedConversationOwner | undefined;
  /** The user has gone on in a copy of their own. */
  isCopy?: boolean;
  isSmall?: boolean;
}) {
  const { t } = useTranslation();
  const { displayName, email, profilePhotoUrl } = owner ?? {};
  // Looks for a photo by email only when the owner comes without one; undefined stands for no
  // lookup.
  const foundPhoto = useOwnerPhoto(profilePhotoUrl ? undefined : email);
  // An empty display name falls back to the email, too.
  const name = displayName || email;
  const className = isSmall ? styles.smallHeader : styles.header;
  if (!name) {
    return (
      <div className={className} role="note">
        <UIIcon src={Info} size="small" />
        {t(isCopy ? 'shared_chat_viewing_copy' : 'shared_chat_viewing_shared_chat')}
      </div>
    );
  }
  const sentence = t('shared_chat_shared_by', { name });
  // Languages put the name in different places, so it is searched in the finished sentence to make
  // it bold. In "Shared by Ann" it starts at 10, and the rest begins at 13. If it isn't found, the
  // name is put before the whole sentence.
  const place = sentence.indexOf(name);
  return (
    <div className={className} role="note">
      <PersonAvatar
        size="small"
        person={{ displayName, email, profilePhotoUrl: profilePhotoUrl || foundPhoto }}
      />
      <span>
        {place < 0 ? (
          <>
            <strong className={redactRecordingClassName}>{name}</strong> {sentence}
          </>
        ) : (
          <>
            {sentence.slice(0, place)}
            <strong className={redactRecordingClassName}>{name}</strong>
            {sentence.slice(place + name.length)}
          </>
        )}
      </span>
    </div>
  );
}
