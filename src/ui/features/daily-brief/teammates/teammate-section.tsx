/*
 * Draws one teammate: a head with avatar, name and stack button, then the summary and a row for
 * each citation that can be shown. The citations also become stack items, for which metadata is
 * fetched; looked up by url, it decides whether a document's row gets a hover card. Calendar links
 * go another way: they are matched by uuid with the events of the calendar atom and expand in
 * place. The shown name is worked out once in the section and handed to the avatar.
 */
import { useAtomValue } from 'jotai';
import { type ComponentPropsWithRef, type Ref, useMemo, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { ensureErrorObject, reportNonFatalError } from '#runtime/errors/report.ts';
import { openExternalUrlOrFail } from '#runtime/service-clients/open-external-url.ts';
import { getInitials } from '#runtime/text/person-name.ts';
import { connectorIdForUrl } from '#stack-model/link-connector.ts';
import { Avatar } from '#ui/design/avatar/avatar.tsx';
import { pickAvatarPalette } from '#ui/design/avatar/avatar-palette.ts';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { CalendarEventItem, calendarEventsAtom } from '#ui/features/calendar/entry.ts';
import { isKnownConnectorType } from '#ui/features/connectors/entry.ts';
import {
  isStackItemSummarizable,
  StackItemHoverCard,
  useItemMetadata,
} from '#ui/features/stack-sharing/entry.ts';
import { LinkFavicon } from '#ui/features/stacks/entry.ts';
import { BriefLink } from '../views/brief-link.tsx';
import * as views from '../views/views.css.ts';
import { TeammateCreateStackButton } from './create-stack-button.tsx';
import * as styles from './teammates.css.ts';
import { type BriefCitation, type BriefTeammate, toStackItem } from './teammates.ts';

export interface TeammateSectionProps {
  ref?: Ref<HTMLElement>;
  teammate: BriefTeammate;
  /** Stands out because the user has just jumped here. */
  isHighlighted: boolean;
}

/** What one person is working on, and in which documents. */
export function TeammateSection({ ref, teammate, isHighlighted }: TeammateSectionProps) {
  const { citations = [], summary } = teammate;
  // Kept for as long as the teammate is the same object, so that useItemMetadata isn't given a new
  // array on each render. Citations without a url are left out, as the metadata is looked up by
  // url further down.
  const items = useMemo(
    () => teammate.citations?.filter(({ url }) => url).map((citation) => toStackItem(citation)),
    [teammate],
  );
  const metadata = useItemMetadata(items);
  const events = useAtomValue(calendarEventsAtom);
  // The uuid of the expanded event. There is room for one, so opening a second event closes the
  // first, and choosing the open one again clears it.
  const [chosenEvent, setChosenEvent] = useState<string>();
  const name = useShownName(teammate);
  // Has to stay below the hooks: React needs the same hooks in the same order on each render, also
  // when the citations come or go.
  if (citations.length === 0) return null;
  return (
    <section
      ref={ref}
      aria-label={name}
      className={styles.section}
      data-is-highlighted={isHighlighted}
    >
      <header className={styles.head}>
        <TeammateAvatar teammate={teammate} name={name} />
        <h3 className={styles.name}>{name}</h3>
        <TeammateCreateStackButton teammate={teammate} />
      </header>
      {summary && <p className={views.summary}>{summary}</p>}
      <ul className={views.rows}>
        {citations.map((citation, position) => {
          const { uuid, url = '' } = citation;
          // A url that is missing has become an empty string, hence `||` for it: a citation with
          // only a title, third in the list, gets the key 2.
          const key = uuid ?? (url || position);
          if (connectorIdForUrl(url, isKnownConnectorType) === 'googleCalendar') {
            // Without a matching event, or while the atom holds none, the citation draws nothing:
            // there is no plain row to fall back on.
            const event = events?.find((one) => one.uuid === uuid);
            const isChosen = uuid === chosenEvent;
            return (
              event && (
                <CalendarEventItem
                  key={key}
                  event={event}
                  featureLine="suggested_auto_stacks"
                  isSelected={isChosen}
                  expanded={isChosen}
                  onSelectCalendarEvent={() => setChosenEvent(isChosen ? undefined : uuid)}
                />
              )
            );
          }
          // Undefined until the metadata has come, and for urls it doesn't cover. The row is then
          // drawn without a hover card, so the list needn't wait.
          const known = metadata?.[url];
          const row = <TeammateDocumentRow {...citation} />;
          return (
            <li key={key}>
              {known && isStackItemSummarizable(known) ? (
                <StackItemHoverCard item={toStackItem(citation, known)} urlMetadata={known}>
                  {row}
                </StackItemHoverCard>
              ) : (
                row
              )}
            </li>
          );
        })}
      </ul>
    </section>
  );
}
TeammateSection.displayName = 'TeammateSection';

export function useShownName({ name, email }: BriefTeammate): string {
  const { t } = useTranslation();
  // `??` passes over missing values but not over empty strings. That is enough because teammatesOf
  // leaves out a name or an email that is empty.
  return name ?? email ?? t('daily_briefing_unknown_teammate');
}

export function TeammateAvatar({ teammate, name }: { teammate: BriefTeammate; name: string }) {
  // The colour comes from the email or the teammate's own name, not from the shown name, which may
  // be a translated text for somebody unknown. The initials do come from the shown name.
  return (
    <Avatar
      size="small"
      alt=""
      hasNoOutline
      colorPalette={pickAvatarPalette(teammate.email ?? teammate.name)}
    >
      {getInitials(name)}
    </Avatar>
  );
}

/** Takes what the card beside it needs of its element. */
function TeammateDocumentRow({
  url,
  title,
  uuid: _,
  className,
  ...others
}: BriefCitation & ComponentPropsWithRef<'a'>) {
  // The uuid is picked out of the props above so that it doesn't pass through `others` to the
  // anchor of BriefLink, which spreads what it gets.
  const { t } = useTranslation();
  // Failures are caught and reported here, since the caller below drops the promise with `void`
  // and would leave a rejection unhandled.
  const open = (link: string) =>
    openExternalUrlOrFail(link).catch((error: unknown) =>
      reportNonFatalError(ensureErrorObject(error), 'Failed to open document URL'),
    );
  return (
    <BriefLink
      {...others}
      className={joinClasses(views.row, className)}
      url={url}
      onOpen={(link) => void open(link)}
    >
      <LinkFavicon url={url} size={16} />
      <span className={views.text}>{title || t('daily_summary_untitled_document')}</span>
    </BriefLink>
  );
}
