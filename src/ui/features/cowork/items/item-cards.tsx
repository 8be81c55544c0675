/*
 * Turns items of the agent into cards: commands, file changes, tool calls and calls of other
 * agents. Each component picks the label, note and details from its item and leaves the layout to
 * ItemCard. The status goes to the card unchanged for the mark at the end of the line, while the
 * look, which colours the icon, is worked out apart: from the exit code for commands, through
 * lookOf for the rest.
 */
import { useState } from 'react';
import type { AgentItem, ItemStatus } from '#api/cowork-protocol/items.ts';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Agents } from '#ui/design/icons/glyphs.ts';
import { FileChangeRow } from './file-change-row.tsx';
import { Command, FileEdit, Tool } from './glyphs.ts';
import * as styles from './item-card.css.ts';
import { CardText, ItemCard, type ItemCardProps } from './item-card.tsx';
import { shownDuration, withoutHiddenCharacters } from './shown-text.ts';

type ItemOf<Type extends AgentItem['type']> = Extract<AgentItem, { type: Type }>;

/** The look of a command follows the exit code: only that says how a command ended. */
export function CommandCard({ item }: { item: ItemOf<'commandExecution'> }) {
  const { t } = useTranslation();
  const { exitCode, status, durationMs } = item;
  // Cleaned before it is split, so the label and the full text below come from the same string.
  const command = withoutHiddenCharacters(item.command);
  // The limit of 1 stops after the first line. A command of one line equals it, and the card then
  // shows no second copy below.
  const [firstLine = ''] = command.split('\n', 1);
  // An exit code of null means no result yet, so the look stays inProgress whatever the status
  // says. The duration is compared with null because 0 is a valid one.
  return (
    <ItemCard
      icon={Command}
      label={`$ ${firstLine}`}
      isCode
      status={status}
      look={exitCode === null ? 'inProgress' : exitCode === 0 ? 'completed' : 'failed'}
      note={status !== 'inProgress' && durationMs !== null && shownDuration(durationMs, t)}
    >
      {command !== firstLine && <CardText>{`$ ${command}`}</CardText>}
    </ItemCard>
  );
}

export function FileChangeCard({ item }: { item: ItemOf<'fileChange'> }) {
  const { t } = useTranslation();
  const { changes, status, streamingDiff } = item;
  // The key joins kind and path, so a path that is both deleted and added in one item gives two
  // distinct rows. The streaming diff shows only during the work and goes away once the status
  // changes.
  return (
    <ItemCard
      icon={FileEdit}
      label={t('cowork_files_changed', { count: changes.length })}
      status={status}
      look={lookOf(status)}
    >
      {changes.map((change) => (
        <FileChangeRow key={`${change.kind.type} ${change.path}`} change={change} status={status} />
      ))}
      {status === 'inProgress' && streamingDiff && <CardText>{streamingDiff}</CardText>}
    </ItemCard>
  );
}

export function ToolCallCard({ item }: { item: ItemOf<'mcpToolCall'> }) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const { server, tool, status, error, durationMs } = item;
  // Either false or a text, so it can stand in the list below and be filtered out.
  const duration = durationMs !== null && shownDuration(durationMs, t);
  // A call that failed after 4200 milliseconds gets the word for failed, then " · " and "4.2s". A
  // completed one gets the duration alone.
  const notes = [status === 'failed' && t('cowork_status_failed'), duration];
  return (
    <ItemCard
      icon={Tool}
      label={`${server}/${tool}`}
      status={status}
      look={lookOf(status)}
      note={status !== 'inProgress' && duration && notes.filter(Boolean).join(' · ')}
    >
      {hasArguments(item.arguments) && (
        <Button
          variant="borderless"
          size="small"
          aria-expanded={isOpen}
          className={styles.toggle}
          onClick={() => setIsOpen(!isOpen)}
        >
          {t(isOpen ? 'cowork_hide_arguments' : 'cowork_show_arguments')}
        </Button>
      )}
      {isOpen && <CardText>{toText(item.arguments)}</CardText>}
      {error && <span className={styles.failure}>{error.message}</span>}
    </ItemCard>
  );
}

/**
 * The record type asks for an entry for each tool, so a new one in the protocol fails to compile
 * until it has a text. Sending input and resuming share theirs.
 */
const agentActions: Readonly<Record<ItemOf<'collabAgentToolCall'>['tool'], PlainMessageKey>> = {
  spawnAgent: 'cowork_tool_spawn_agent',
  sendInput: 'cowork_tool_send_input',
  resumeAgent: 'cowork_tool_send_input',
  wait: 'cowork_tool_wait',
  closeAgent: 'cowork_tool_close_agent',
};

/** Another agent that this one has called. */
export function AgentCallCard({ item }: { item: ItemOf<'collabAgentToolCall'> }) {
  const { t } = useTranslation();
  const { tool, status, prompt, agentsStates } = item;
  // There is one line for each called agent, keyed by its id. The filter drops an empty message
  // together with its separator, so the state then stands alone.
  return (
    <ItemCard
      icon={Agents}
      label={t(agentActions[tool])}
      status={status}
      look={lookOf(status)}
      note={status === 'failed' && t('cowork_status_failed')}
    >
      {prompt && <span>{prompt}</span>}
      {Object.entries(agentsStates).map(([id, { status: state, message }]) => (
        <span key={id} className={styles.detail}>
          {[state, message].filter(Boolean).join(' · ')}
        </span>
      ))}
    </ItemCard>
  );
}

/**
 * The look has no value for declined, so such an item gets the icon colour of a failed one. The
 * mark still tells them apart, as it gets the status itself.
 */
function lookOf(status: ItemStatus): ItemCardProps['look'] {
  return status === 'declined' ? 'failed' : status;
}

/**
 * Null, undefined and {} count as no arguments. An empty list, 0, false and an empty string are
 * values, and get the button.
 */
function hasArguments(value: unknown): boolean {
  const isEmptyRecord =
    typeof value === 'object' &&
    value !== null &&
    !Array.isArray(value) &&
    Object.keys(value).length === 0;
  return value !== null && value !== undefined && !isEmptyRecord;
}

/**
 * JSON.stringify returns undefined, not a string, for a value such as undefined itself. String
 * then keeps the promised type.
 */
function toText(value: unknown): string {
  return JSON.stringify(value, null, 2) ?? String(value);
}
