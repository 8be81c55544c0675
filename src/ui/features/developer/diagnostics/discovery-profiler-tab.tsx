/*
 * Shows the nodes of the service mesh and a filterable table of the calls between them, or an
 * offer to restart with the profiler when it is off. `Tab` polls the profiler service and hands
 * one answer down: the topology to a card per node, the statistics to `MethodCalls`. What the user
 * has opened or typed is kept in those components, so a new answer refreshes the figures without
 * resetting it.
 */
import { useQuery } from '@tanstack/react-query';
import { useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { getp } from '#mesh/services.ts';
import type { MeshNodeSummary, ProfilerStats } from '#services/discovery-profiler/contract.ts';
import { Badge } from '#ui/design/badge/badge.tsx';
import { Button } from '#ui/design/button/button.tsx';
import { Table } from '#ui/design/table/table.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { SettingsSection } from '#ui/features/settings/entry.ts';
import * as styles from '../developer.css.ts';
import { matchesProfilerFilter, parseProfilerFilter } from './profiler-filter.ts';

const profiler = getp('discovery-profiler');
/** Milliseconds between two looks. */
const refreshMs = 2000;
/** More rows would only be scrolled past. */
const mostCalls = 200;

/** The processes that the application is made of, and who calls what. */
export function Tab() {
  const { t } = useTranslation();
  // Polls while the tab is mounted. With `gcTime: 0` the answer is dropped once the tab closes, so
  // opening it again starts from a fresh request and not from old figures.
  const { data, refetch } = useQuery({
    queryKey: ['discovery-profiler'],
    // The two requests run one after the other and succeed or fail as one: if either throws,
    // neither result of that round is used.
    queryFn: async () => ({
      topology: await profiler.getGraphTopology(),
      stats: await profiler.getStats(),
    }),
    refetchInterval: refreshMs,
    staleTime: 0,
    gcTime: 0,
  });
  // Nothing is drawn before the first complete answer. This differs from the profiler being off,
  // where an answer has come but the topology or the statistics in it are empty.
  if (!data) return null;
  const { topology, stats } = data;
  // Resetting waits for the service and then refetches, so the table needn't wait for the next
  // poll to show the effect.
  return (
    <SettingsSection title={t('settings_discovery_profiler')}>
      <div className={styles.block}>
        {topology && stats ? (
          <>
            <div className={styles.line}>
              <Button
                variant="opacity"
                size="small"
                onClick={() => void profiler.resetStats().then(() => refetch())}
              >
                Reset statistics
              </Button>
              <Button
                variant="opacity"
                size="small"
                onClick={() => void profiler.disableAndReload()}
              >
                Turn off and reload
              </Button>
            </div>
            {topology.nodes.map((node) => (
              <ProfilerNodeCard key={node.nodeId} {...node} />
            ))}
            <MethodCalls stats={stats} />
          </>
        ) : (
          <>
            <Text>The profiler is off.</Text>
            <div>
              <Button variant="opacity" onClick={() => void profiler.restartWithProfiler()}>
                Restart with the profiler
              </Button>
            </div>
          </>
        )}
      </div>
    </SettingsSection>
  );
}

/**
 * A node with one service shows it straight away after the label `Service:`. With three, the card
 * has a button `Show 3 services` and keeps the list closed until it is clicked. With none, there
 * is no button and a single badge says `none`.
 */
export function ProfilerNodeCard({ friendlyName, nodeId, distance, services }: MeshNodeSummary) {
  const [isOpen, setIsOpen] = useState(false);
  const hasMany = services.length > 1;
  // Distance 0 gives `Main node`, 1 gives `1 hop from main` and 2 gives `2 hops from main`.
  const place =
    distance === 0 ? 'Main node' : `${distance} hop${distance > 1 ? 's' : ''} from main`;
  return (
    <article className={styles.card}>
      <div className={styles.line}>
        <Text>
          {friendlyName} <Text color="subtle">({nodeId})</Text>
        </Text>
        <Text size="small" color="subtle" className={styles.grow}>
          {place}
        </Text>
        {hasMany && (
          <Button
            variant="transparent"
            size="small"
            aria-expanded={isOpen}
            onClick={() => setIsOpen(!isOpen)}
          >
            {isOpen ? 'Hide services' : `Show ${services.length} services`}
          </Button>
        )}
      </div>
      {(isOpen || !hasMany) && (
        <div className={styles.pills}>
          {!hasMany && <Text size="small">Service:</Text>}
          {(services.length > 0 ? services : ['none']).map((service) => (
            <Badge key={service}>{service}</Badge>
          ))}
        </div>
      )}
    </article>
  );
}

/**
 * Lists the recorded calls, busiest first. The filter is parsed anew on each render, so both
 * typing and a new poll give a list that fits the current text.
 */
function MethodCalls({ stats }: { stats: ProfilerStats }) {
  const [filter, setFilter] = useState('');
  const parsed = parseProfilerFilter(filter);
  // Falls back to the raw id for a node that has no name in the statistics.
  const nameOf = (id: string) => stats.nodeNames[id] ?? id;
  // Names replace ids before the filter runs, so `from:` and `to:` match what the table shows.
  // `map` also makes a new array, so sorting leaves the query's cached data as it was. The cut to
  // `mostCalls` comes last, in the table body: a rare call that falls outside the first 200 can
  // still be found by filtering.
  const calls = stats.methodCalls
    .map((call) => ({
      ...call,
      sourceNode: nameOf(call.sourceNode),
      targetNode: nameOf(call.targetNode),
    }))
    .filter((call) => matchesProfilerFilter(call, parsed))
    .sort((a, b) => b.count - a.count);
  return (
    <>
      <TextInput.Container>
        <TextInput.Input
          aria-label="Filter calls"
          placeholder="service:search method:get"
          value={filter}
          onChange={(event) => setFilter(event.target.value)}
        />
      </TextInput.Container>
      <div className={styles.wide}>
        <Table aria-label="Calls" spacing="small" hasDividers>
          <Table.Header>
            <Table.Row>
              {['Service', 'Method', 'From', 'To', 'Calls'].map((name) => (
                <Table.HeaderCell key={name}>{name}</Table.HeaderCell>
              ))}
            </Table.Row>
          </Table.Header>
          <Table.Body>
            {calls.slice(0, mostCalls).map((call) => (
              <Table.Row
                key={`${call.serviceId} ${call.method} ${call.sourceNode} ${call.targetNode}`}
              >
                <Table.Cell>{call.serviceId}</Table.Cell>
                <Table.Cell>{call.method}</Table.Cell>
                <Table.Cell>{call.sourceNode}</Table.Cell>
                <Table.Cell>{call.targetNode}</Table.Cell>
                <Table.Cell>{call.count}</Table.Cell>
              </Table.Row>
            ))}
          </Table.Body>
        </Table>
      </div>
    </>
  );
}
