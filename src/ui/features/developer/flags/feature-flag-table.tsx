/*
 * Lists the flags that may be overridden by hand, with a text field that narrows them by name. The
 * rows are worked out anew at each render from the flags of the store, the pins and the filter:
 * first filtered, then sorted so that overridden and pinned flags lead. Each goes to a
 * FeatureFlagRow, which calls back here to change the pins. The pins live in a shared atom, while
 * the filter is local and is gone once the table is closed.
 */
import { useAtom } from 'jotai';
import { useState } from 'react';
import type { FeatureFlagRecord } from '#services/experimentation/contract.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Table } from '#ui/design/table/table.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { useAllFeatureFlags } from '#ui/page/flags/flag-store.ts';
import { publicAccountId } from '#ui/page/sign-in/public-account-id.ts';
import { useAccount } from '#ui/page/sign-in/sign-in.ts';
import * as styles from '../developer.css.ts';
import { FeatureFlagRow } from './feature-flag-row.tsx';
import { pinnedFlagsAtom } from './pinned-flags.ts';

/** All flags with what they say here, to look up and to set by hand. */
export function FeatureFlagTable() {
  const flags = useAllFeatureFlags();
  const userId = publicAccountId(useAccount());
  const [pinned, setPinned] = useAtom(pinnedFlagsAtom);
  const [filter, setFilter] = useState('');
  // ' Test_Ring ' looks for 'test_ring'. An empty filter keeps every name, since any text includes
  // the empty one.
  const wanted = filter.trim().toLowerCase();
  // Used for both the order and the dividing line, so the two agree on which flags lead.
  const standsOut = (flag: FeatureFlagRecord) =>
    flag.overrideValue !== undefined || pinned.includes(flag.featureName);
  // If b stands out and a does not, 1 - 0 puts b first. If both or neither do, the difference is 0
  // and the names decide. The sort reorders the new array that filter made, not the data of the
  // store.
  const shown = Object.values(flags)
    .filter((flag) => !flag.userOverrideDisabled && flag.featureName.includes(wanted))
    .sort(
      (a, b) =>
        Number(standsOut(b)) - Number(standsOut(a)) || a.featureName.localeCompare(b.featureName),
    );
  // Works only after the sort, as the leading flags are then in one block. With 3 of 10 leading
  // this is 2, and the line goes below the third row. It is -1 if none lead, which no index
  // equals, and no line is drawn if all do.
  const last = shown.findLastIndex(standsOut);

  return (
    <div className={styles.block}>
      <TextInput.Container>
        <TextInput.Input
          placeholder="Filter flags..."
          aria-label="Filter flags"
          value={filter}
          onChange={(event) => setFilter(event.target.value)}
        />
        {filter && (
          <TextInput.Accessory position="end">
            <IconButton
              variant="borderless"
              size="small"
              aria-label="DO_NOT_COPY-Clear"
              onClick={() => setFilter('')}
            >
              <UIIcon src={Close} size="small" />
            </IconButton>
          </TextInput.Accessory>
        )}
      </TextInput.Container>
      <div className={styles.wide}>
        <Table aria-label="Feature flags" spacing="small" hasDividers>
          <Table.Header>
            <Table.Row>
              <Table.HeaderCell>Feature name</Table.HeaderCell>
              <Table.HeaderCell>Effective Value</Table.HeaderCell>
              <Table.HeaderCell>Server Value</Table.HeaderCell>
              <Table.HeaderCell>Source</Table.HeaderCell>
            </Table.Row>
          </Table.Header>
          <Table.Body>
            {shown.map((flag, index) => {
              const { featureName } = flag;
              // Decides both the look of the pin button and what its click does.
              const isPinned = pinned.includes(featureName);
              // A click sets a new list instead of changing the old one, because jotai tells of a
              // change only when the value is another one. New pins go to the end, but the table
              // sorts by name anyway.
              return (
                <FeatureFlagRow
                  key={featureName}
                  flag={flag}
                  experimentUserId={userId}
                  isPinned={isPinned}
                  isLastHighlighted={index === last && last < shown.length - 1}
                  onTogglePin={() =>
                    setPinned(
                      isPinned
                        ? pinned.filter((name) => name !== featureName)
                        : [...pinned, featureName],
                    )
                  }
                />
              );
            })}
          </Table.Body>
        </Table>
      </div>
    </div>
  );
}
