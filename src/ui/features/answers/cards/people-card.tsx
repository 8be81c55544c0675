/*
 * Lists the people a name may stand for, each as a row that unfolds their documents. One piece of
 * state holds the name of the open row, so opening one closes the other.
 */
import { useState } from 'react';
import type { FlairComponent } from '#chat-model/flair.ts';
import { isRecord } from '#mesh/is-record.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { PersonAvatar } from '#ui/features/results/entry.ts';
import * as styles from './cards.css.ts';
import { SearchResultsCard } from './search-results-card.tsx';

/**
 * A record keyed by name. The names are therefore unique and serve as React keys and as the mark
 * of the open row.
 */
export type People = NonNullable<
  Extract<FlairComponent, { '.tag': 'people_disambiguation' }>['people']
>;

/** People who may be meant. Choosing one shows their documents. */
export function PeopleCard({ people }: { people: People }) {
  const [chosen, setChosen] = useState<string>();
  // Entries whose value isn't a record are left out, since the fields are read from it below.
  const entries = Object.entries(people).filter(([, person]) => isRecord(person));
  if (entries.length === 0) return null;
  return (
    <div className={styles.list}>
      {entries.map(([name, person]) => {
        // The count falls back to the number of documents only when it is null or missing, so a
        // given 0 is shown as 0.
        const { email, profile_image_url: photo, total_count: count, documents = [] } = person;
        const isOpen = chosen === name;
        return (
          <div key={name}>
            <StylelessButton
              className={styles.row}
              aria-expanded={isOpen}
              onClick={() => setChosen(isOpen ? undefined : name)}
            >
              <PersonAvatar
                person={{ displayName: name, email, profileImageUrl: photo || undefined }}
                size="small"
              />
              <span className={styles.texts}>
                <span className={styles.title}>{name}</span>
                {email && <span className={styles.text}>{email}</span>}
              </span>
              <span className={styles.count}>{Number(count ?? documents.length)}</span>
            </StylelessButton>
            {isOpen && <SearchResultsCard results={documents} />}
          </div>
        );
      })}
    </div>
  );
}
