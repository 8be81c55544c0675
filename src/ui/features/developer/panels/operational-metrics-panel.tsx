/*
 * Lists metrics by name in a table, narrowed by the chosen namespaces and by a text filter, both
 * of which must match. The figures come from a service, first as its current state and then as
 * changes, and names, namespaces and rows are derived from them on each render. The filter, the
 * namespaces and the collapsed state are atoms of the module, so they outlast the component, while
 * each metric keeps for itself whether its tags are open.
 */
import { useAtom, useAtomValue } from 'jotai';
import { useEffect, useState } from 'react';
import { merge, share, takeUntil } from 'rxjs';
import { get, getp } from '#mesh/services.ts';
import type { DisplayEntry } from '#services/operational-metrics/contract.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Chip } from '#ui/design/chip/chip.tsx';
import { Close } from '#ui/design/icons/component-glyphs.ts';
import { Maximize, Minimize } from '#ui/design/icons/glyphs.ts';
import { Table } from '#ui/design/table/table.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { followed } from '#ui/page/followed.ts';
import { isBoolean, isListOfTexts, isText, storedAtom } from '#ui/page/settings/stored-atom.ts';
import { JsonText } from '../json-text.tsx';
import { PanelButton } from './debug-panel.tsx';
import * as styles from './panels.css.ts';

/**
 * A change that arrives before the first answer ends the wait for that answer, so older figures do
 * not replace newer ones. Sharing gives merge and takeUntil one common subscription.
 */
const statsAtom = followed(() => {
  const changes = get('operational-metrics').displayStatsByNameObservable().pipe(share());
  return merge(changes, get('operational-metrics').getDisplayStats().pipe(takeUntil(changes)));
});

const collapsedAtom = storedAtom('opMetricsCollapsed', false, isBoolean);
const filterAtom = storedAtom('opMetricsFilterText', '', isText);
const namespacesAtom = storedAtom<readonly string[]>(
  'opMetricsSelectedNamespaces',
  [],
  isListOfTexts,
);

/** "a" of "a/b/c"; a name that begins with the slash is its own. */
export function metricNamespace(name: string): string {
  // Without a slash the index is -1, which fails the test just as 0 does, so "load" is its own
  // namespace as well.
  const slash = name.indexOf('/');
  return slash > 0 ? name.slice(0, slash) : name;
}

/** What all processes measure. */
export function OperationalMetricsPanel({
  defaultFilterText = '',
}: {
  defaultFilterText?: string;
}) {
  // Before the first figures arrive, the table is simply empty.
  const stats = useAtomValue(statsAtom) ?? {};
  const [isCollapsed, setIsCollapsed] = useAtom(collapsedAtom);
  const [filter, setFilter] = useAtom(filterAtom);
  const [selected, setSelected] = useAtom(namespacesAtom);
  // biome-ignore lint/correctness/useExhaustiveDependencies: only another default fills an empty filter.
  useEffect(() => {
    // Runs on mount and when the default changes, and a filter that is already set wins over the
    // default. Since the filter is no dependency, a user who empties the field can keep it empty;
    // the default returns only when the panel is mounted anew.
    if (!filter) setFilter(defaultFilterText);
  }, [defaultFilterText]);

  // Sorting keeps the rows in place while figures change, and the chips too, as a Set keeps the
  // order of insertion.
  const names = Object.keys(stats).sort();
  // Taken from all names and not just the shown ones, so that filtering does not remove the chips
  // needed to widen the choice again. The names "a/x", "a/y" and "b" give the chips "a" and "b".
  const namespaces = [...new Set(names.map(metricNamespace))];
  const wanted = filter.toLocaleLowerCase();
  // No chosen namespace means all of them. With "a" chosen and the text "TIME", "a/time" is shown
  // and "b/time" is not. An empty text matches each name.
  const shown = names.filter(
    (name) =>
      (selected.length === 0 || selected.includes(metricNamespace(name))) &&
      name.toLocaleLowerCase().includes(wanted),
  );
  return (
    <>
      <div className={styles.switches}>
        <Text isBold className={styles.grow}>
          Operational Metrics
        </Text>
        <Button
          variant="opacity"
          size="small"
          onClick={() => void getp('operational-metrics').clearDisplayStats()}
        >
          Clear Data
        </Button>
        <PanelButton
          name={isCollapsed ? 'Expand' : 'Collapse'}
          icon={isCollapsed ? Maximize : Minimize}
          onClick={() => setIsCollapsed(!isCollapsed)}
        />
      </div>
      {!isCollapsed && (
        <>
          <TextInput.Container>
            <TextInput.Input
              placeholder="Filter"
              aria-label="Filter"
              value={filter}
              onChange={(event) => setFilter(event.target.value)}
            />
            {filter && (
              <TextInput.Accessory position="end">
                <PanelButton name="Clear filter" icon={Close} onClick={() => setFilter('')} />
              </TextInput.Accessory>
            )}
          </TextInput.Container>
          <div className={styles.switches}>
            {namespaces.map((namespace) => {
              const isSelected = selected.includes(namespace);
              return (
                <Chip
                  key={namespace}
                  size="small"
                  isSelected={isSelected}
                  aria-pressed={isSelected}
                  onClick={() =>
                    setSelected(
                      isSelected
                        ? selected.filter((other) => other !== namespace)
                        : [...selected, namespace],
                    )
                  }
                >
                  <Chip.Content>{namespace}</Chip.Content>
                </Chip>
              );
            })}
            {selected.length > 0 && (
              <Chip size="small" variant="transparent" onClick={() => setSelected([])}>
                <Chip.Content>Clear all</Chip.Content>
              </Chip>
            )}
          </div>
          <Table aria-label="Operational Metrics" spacing="small" hasDividers>
            <Table.Header>
              <Table.Row>
                <Table.HeaderCell>
                  Metric (<span className={styles.remote}>*</span> = logged to Tashen)
                </Table.HeaderCell>
                <Table.HeaderCell>Type</Table.HeaderCell>
                <Table.HeaderCell>Value</Table.HeaderCell>
              </Table.Row>
            </Table.Header>
            <Table.Body>
              {shown.map((name) => {
                // To the type checker a lookup by name may find nothing, so the entry is tested
                // before its row is drawn.
                const entry = stats[name];
                return entry && <MetricRows key={name} name={name} entry={entry} />;
              })}
            </Table.Body>
          </Table>
        </>
      )}
    </>
  );
}

/**
 * Draws one metric and, while it is open, a second row with its tags. The caller keys it by name,
 * so the open state stays with its metric when new names shift the rows, but is lost when the
 * filter hides it.
 */
function MetricRows({ name, entry }: { name: string; entry: DisplayEntry }) {
  const [isOpen, setIsOpen] = useState(false);
  const { isRemote, count, stats, tags } = entry;
  // Tags without values are left out. If none remain, the row gets no click handler and cannot be
  // opened.
  const known = Object.entries(tags).filter(([, values]) => values.length > 0);
  // The count comes first and the times follow: a count of 3 with the times 12.34 and 10 reads
  // "3.0, 12.3, 10.0". A count of zero is omitted, here and in the type column.
  const values = [...(count ? [count] : []), ...stats].map((value) => value.toFixed(1));
  return (
    <>
      <Table.Row {...(known.length > 0 && { onClick: () => setIsOpen(!isOpen) })}>
        <Table.Cell className={styles.unbroken}>
          {isRemote && <span className={styles.remote}>*</span>}
          {name}
        </Table.Cell>
        <Table.Cell className={styles.unbroken}>
          {[count && 'count', stats.length > 0 && 'time'].filter(Boolean).join(' ')}
        </Table.Cell>
        <Table.Cell>{values.join(', ')}</Table.Cell>
      </Table.Row>
      {isOpen && (
        <Table.Row>
          <Table.Cell>Tags</Table.Cell>
          <Table.Cell colSpan={2}>
            <JsonText value={Object.fromEntries(known)} />
          </Table.Cell>
        </Table.Row>
      )}
    </>
  );
}
