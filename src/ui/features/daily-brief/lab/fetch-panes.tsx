/*
 * Shows how long fetches of the brief took: the latest one as a waterfall, and the recorded ones
 * as a table. The first pane gets its figures from the caller, while the second reads the record
 * itself and can clear it. Both share the formatting of durations.
 */
import { useState } from 'react';
import { Button } from '#ui/design/button/button.tsx';
import { Table } from '#ui/design/table/table.tsx';
import {
  type BriefFetchDebugInfo,
  clearFetchEvents,
  readFetchEvents,
} from '../cards/fetch-record.ts';
import * as styles from './lab.css.ts';

/** How long the brief took, and where. */
export function LatencyPane({ debugInfo }: { debugInfo: BriefFetchDebugInfo | undefined }) {
  if (!debugInfo) return <p>No latency data yet. Wait for fetch or click Refresh...</p>;
  const { cardCount, fetchedAt, latency } = debugInfo;
  const { totalMs, parseMs } = latency;
  // The network time is not measured but is what remains of the total: with 1500 ms in all and 200
  // ms of parsing, it is 1300 ms. `step` picks the colour of the bar, and the total borrows that
  // of the network.
  const steps = [
    { name: 'Network (API call)', ms: totalMs - parseMs, step: 'network' },
    { name: 'Response parse', ms: parseMs, step: 'parse' },
    { name: 'Total', ms: totalMs, step: 'network' },
  ];
  return (
    <>
      <p role="status">
        <span aria-hidden="true" className={styles.dot} />
        {`Fetched ${cardCount} cards at ${new Date(fetchedAt).toLocaleTimeString()}`}
      </p>
      <Table aria-label="Latency">
        <Table.Header>
          <Table.Row>
            <Table.HeaderCell>Step</Table.HeaderCell>
            <Table.HeaderCell>Duration</Table.HeaderCell>
            <Table.HeaderCell className={styles.waterfall}>Waterfall</Table.HeaderCell>
          </Table.Row>
        </Table.Header>
        <Table.Body>
          {steps.map(({ name, ms, step }) => (
            <Table.Row key={name}>
              <Table.Cell>{name === 'Total' ? <strong>{name}</strong> : name}</Table.Cell>
              <Table.Cell className={styles.figures}>{formatDuration(ms)}</Table.Cell>
              <Table.Cell>
                <div
                  className={styles.bar}
                  data-step={step}
                  style={{ width: barWidth(ms, totalMs) }}
                />
              </Table.Cell>
            </Table.Row>
          ))}
        </Table.Body>
      </Table>
    </>
  );
}

/** What took any time can be seen. */
function barWidth(ms: number, totalMs: number): string {
  // Short steps get at least 2 percent: 5 ms of 1000 would be 0.5 percent and becomes 2. Zero or
  // less gives no bar, and the lower bound of 1 for the total prevents a division by zero.
  return ms <= 0 ? '0%' : `${Math.max(2, (ms / Math.max(totalMs, 1)) * 100)}%`;
}

function formatDuration(ms: number): string {
  // Below a second it gives whole milliseconds, from there on seconds with two decimals: 850.4
  // becomes "850 ms" and 1234 becomes "1.23 s".
  return ms < 1000 ? `${Math.round(ms)} ms` : `${(ms / 1000).toFixed(2)} s`;
}

/** The last fetches of this machine. */
export function EventHistoryPane() {
  // The function itself is passed, so the record is read once on mounting and not on each render.
  // Fetches recorded while the pane is open appear when it is mounted again.
  const [events, setEvents] = useState(readFetchEvents);
  if (events.length === 0) {
    return <p>No events recorded yet. Fetch or refresh to start recording.</p>;
  }
  return (
    <>
      <div>
        <Button
          variant="opacity"
          size="small"
          onClick={() => {
            // Both steps are needed: the first empties the record, the second the copy in the
            // state, without which the old rows would stay on screen.
            clearFetchEvents();
            setEvents([]);
          }}
        >
          Clear history
        </Button>
      </div>
      <Table aria-label="Event history">
        <Table.Header>
          <Table.Row>
            {['Time', 'Total', 'Parse', 'Cards'].map((name) => (
              <Table.HeaderCell key={name}>{name}</Table.HeaderCell>
            ))}
          </Table.Row>
        </Table.Header>
        <Table.Body>
          {events.toReversed().map(({ timestamp, totalMs, parseMs, cardCount }) => (
            <Table.Row key={timestamp} className={styles.figures}>
              <Table.Cell>{new Date(timestamp).toLocaleString()}</Table.Cell>
              <Table.Cell>{formatDuration(totalMs)}</Table.Cell>
              <Table.Cell>{formatDuration(parseMs)}</Table.Cell>
              <Table.Cell>{cardCount}</Table.Cell>
            </Table.Row>
          ))}
        </Table.Body>
      </Table>
    </>
  );
}
