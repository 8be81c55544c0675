/*
 * Shows the locally kept product events in a panel, with operational metrics in a second tab.
 * Events reach the list through an atom that joins a stored list with later changes, and each
 * render filters them by the options. The options and the chosen tab live in atoms outside the
 * components, so they outlast closing the panel, while the edge it is anchored to is component
 * state and starts at the bottom each time.
 */
import { atom, useAtom, useAtomValue } from 'jotai';
import { useState } from 'react';
import { merge, share, takeUntil } from 'rxjs';
import { veskSessionManager } from '#analytics/sessions/session-managers.ts';
import { get, getp } from '#mesh/services.ts';
import { isEmbeddedWebExperience } from '#runtime/environment.ts';
import type { LocalQepEvent } from '#services/product-logging/contract.ts';
import { ArrowDown, ArrowUp, Trash } from '#ui/design/icons/glyphs.ts';
import { Tabs } from '#ui/design/tabs/tabs.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Toggle } from '#ui/design/toggle/toggle.tsx';
import { followed } from '#ui/page/followed.ts';
import { DebugPanel, PanelButton } from './debug-panel.tsx';
import { EventLogItem } from './event-log-item.tsx';
import { OperationalMetricsPanel } from './operational-metrics-panel.tsx';
import * as styles from './panels.css.ts';

/**
 * The stored list serves as the first value, and each change replaces it. If a change comes before
 * the stored list has arrived, takeUntil drops that list, so that it cannot overwrite newer
 * events. Sharing lets merge and takeUntil use one subscription to the service.
 */
const eventsAtom = followed(() => {
  const changes = get('product-logging').localEventsObservable().pipe(share());
  return merge(changes, get('product-logging').getLocalEvents().pipe(takeUntil(changes)));
});

/**
 * Held in memory only: the filter survives a change of tab, which unmounts the list, but not a
 * reload of the page.
 */
const optionsAtom = atom({ filter: '', hidesExposures: false, hidesJudges: false });
const tabAtom = atom<'events' | 'performance'>('events');

/** What the application tells of its use, as it happens. */
export function EventLogPanel({ onClose }: { onClose: () => void }) {
  const [isAtTop, setIsAtTop] = useState(false);
  const [tab, setTab] = useAtom(tabAtom);
  // The edge that the button leads to, which is the opposite of the present one.
  const side = isAtTop ? 'Bottom' : 'Top';
  return (
    <DebugPanel
      title="Event Log"
      isAtTop={isAtTop}
      onClose={onClose}
      actions={
        <>
          <PanelButton
            name={`Anchor to ${side}`}
            icon={isAtTop ? ArrowDown : ArrowUp}
            onClick={() => setIsAtTop(!isAtTop)}
          />
          <PanelButton
            name="Clear Events"
            icon={Trash}
            onClick={() => void getp('product-logging').clearLocalEventLog()}
          />
        </>
      }
    >
      <Tabs selectedTab={tab} onSelection={(id) => setTab(id as typeof tab)}>
        <Tabs.Group aria-label="Event Log">
          <Tabs.Tab id="events">QEP Events</Tabs.Tab>
          <Tabs.Tab id="performance">Performance</Tabs.Tab>
        </Tabs.Group>
        <Tabs.Panel tabId={tab}>
          <div className={styles.tab}>
            {tab === 'events' ? (
              <Events />
            ) : (
              <OperationalMetricsPanel defaultFilterText="performance" />
            )}
          </div>
        </Tabs.Panel>
      </Tabs>
    </DebugPanel>
  );
}

function Events() {
  // The atom may have no value yet, which is shown as an empty list with totals of zero.
  const events = useAtomValue(eventsAtom) ?? [];
  const [options, setOptions] = useAtom(optionsAtom);
  const shown = events.filter((event) => isWanted(event, options));
  // Spreads the options of this render first, so that a change of one field keeps the other two.
  const change = (part: Partial<typeof options>) => setOptions({ ...options, ...part });
  return (
    <>
      <div className={styles.switches}>
        <TextInput.Container className={styles.grow}>
          <TextInput.Input
            placeholder="Filter Events"
            aria-label="Filter Events"
            value={options.filter}
            onChange={(event) => change({ filter: event.target.value })}
          />
        </TextInput.Container>
        <Text size="small">Total Events: {events.length}</Text>
        <Text size="small">Total Filtered Events: {shown.length}</Text>
        <Switch
          label="Hide Exposure Events"
          isOn={options.hidesExposures}
          onChange={(hidesExposures) => change({ hidesExposures })}
        />
        <Switch
          label="Hide LLM Judge Events"
          isOn={options.hidesJudges}
          onChange={(hidesJudges) => change({ hidesJudges })}
        />
      </div>
      {isEmbeddedWebExperience() && (
        <Text size="small">KQZ QEP Session ID: {veskSessionManager.getSessionIdOrUndefined()}</Text>
      )}
      <div>
        {shown.map((event) => (
          <EventLogItem key={event.eventId} event={event} />
        ))}
      </div>
    </>
  );
}

interface SwitchProps {
  label: string;
  isOn: boolean;
  onChange: (isOn: boolean) => void;
}

/**
 * Holds no state of its own; it shows what the caller passes and reports the wanted value back.
 */
function Switch({ label, isOn, onChange }: SwitchProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the switch is the control
    <label className={styles.switches}>
      <Text size="small">{label}</Text>
      <Toggle checked={isOn} onChange={(event) => onChange(event.target.checked)} />
    </label>
  );
}

interface EventOptions {
  filter: string;
  hidesExposures: boolean;
  hidesJudges: boolean;
}

/** The text is looked for in the event's name and in all that it says. */
export function isWanted(event: LocalQepEvent, options: EventOptions): boolean {
  // The judge test looks at these three parts alone and minds the case, unlike the text filter,
  // which also searches the properties and ignores case.
  const name = `${event.class} ${event.action} ${event.object}`;
  if (options.hidesExposures && event.action === 'exposure') return false;
  if (options.hidesJudges && name.includes('llm_judge')) return false;
  const text = options.filter.trim().toLowerCase();
  // A blank filter lets through what the switches have left. The parts are joined by spaces, so "
  // Page View " becomes "page view" and finds an event with the action "page" and the object
  // "view".
  return !text || `${name} ${JSON.stringify(event.properties)}`.toLowerCase().includes(text);
}
