/*
 * Shows a person's avatar and name, the name either alone or inside a translated phrase. One
 * holder element, a button or a plain span, is built first and then filled in whichever of the two
 * ways applies, so clicking works the same in both.
 */
import { cloneElement, type MouseEvent, type ReactElement } from 'react';
import { redactRecordingClassName } from '#i18n/text-classes.ts';
import { TranslatedText } from '#i18n/translated-text.tsx';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import type { PersonHandler, ShownPerson } from '../shown-result.ts';
import * as styles from './people.css.ts';
import { nameOf, PersonAvatar } from './person-avatar.tsx';
import type { PersonTextKey } from './result-person.ts';

export interface PersonMentionProps {
  person: ShownPerson;
  /** What the person did, such as "Updated by"; without it only the name shows. */
  i18nKey?: PersonTextKey | undefined;
  /** Makes a button of the person's name. */
  onClickPerson?: PersonHandler | undefined;
  hideAvatar?: boolean;
}

/** Somebody in the facts about a result. */
export function PersonMention({
  person,
  i18nKey,
  onClickPerson,
  hideAvatar = false,
}: PersonMentionProps) {
  const name = nameOf(person);

  // Stops both the default action and the bubbling, so a link or row around the mention doesn't
  // open as well.
  function choose(event: MouseEvent) {
    event.preventDefault();
    event.stopPropagation();
    onClickPerson?.({
      email: person.email ?? '',
      displayName: person.displayName,
      profilePhotoUrl: person.profilePhotoUrl || person.profileImageUrl,
    });
  }

  // Left without children here: `TranslatedText` gets it as `tag`, and `cloneElement` puts the
  // bare name in.
  const holder: ReactElement<{ children?: string }> = onClickPerson ? (
    <StylelessButton className={styles.name} onClick={choose} />
  ) : (
    <span />
  );
  return (
    <span className={styles.mention}>
      {!hideAvatar && <PersonAvatar person={person} size="xsmall" hasNoOutline />}
      <span className={redactRecordingClassName}>
        {i18nKey ? (
          <TranslatedText i18nKey={i18nKey} values={{ name }} components={{ tag: holder }} />
        ) : (
          cloneElement(holder, {}, name)
        )}
      </span>
    </span>
  );
}
