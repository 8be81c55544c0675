/*
 * Displays the tool calls of a runner and lets the user accept or decline them together. Each call
 * is read into an operation, then flattened into rows of one path each, so single operations and
 * nested suggestions look alike. The card keeps no state: statuses come from the runner, and the
 * buttons only start or cancel its calls.
 */
import { ArrowRight } from 'lucide-react';
import type { PlainMessageKey } from '#i18n/i18n.ts';
import { useTranslation } from '#i18n/use-translation.ts';
import { Button } from '#ui/design/button/button.tsx';
import { createGlyph } from '#ui/design/icons/glyph.tsx';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { type FileOperation, readFileOperation, renamedPath } from './run-file-operation.ts';
import * as styles from './tool-calls-card.css.ts';
import type { ToolCallState, ToolCallStatus, ToolCallsRunner } from './use-tool-calls-runner.ts';

/**
 * Made once at module level. A component created during rendering would be a new type each time
 * and be mounted afresh.
 */
const To = createGlyph(ArrowRight);

/**
 * `ask_clarification` has no label, as its question serves as the headline.
 */
const labels: Partial<Record<FileOperation['name'], PlainMessageKey>> = {
  create_folder: 'action_label_starting_create_folder',
  move_files: 'action_label_starting_move_files',
  copy_files: 'action_label_starting_copy_files',
  rename_file: 'action_label_starting_rename_file',
  delete_files: 'action_label_starting_delete_files',
  suggest_file_operations: 'assist_kqz_ops_suggestions_label',
};

const statusLabels: Partial<Record<ToolCallStatus, PlainMessageKey>> = {
  running: 'action_label_tool_call_status_running',
  success: 'action_label_tool_call_status_success',
  error: 'action_label_tool_call_status_error',
};

/**
 * What the assistant wants to do with the user's files, or to know for that. Nothing happens before the user
 * agrees; questions stand until they write something.
 */
export function ToolCallsCard({ runner }: { runner: ToolCallsRunner }) {
  const { t } = useTranslation();
  const { toolCalls, runToolCalls, cancelToolCalls, submitToolResponse } = runner;
  const states = [...toolCalls.values()];
  // The length has to be checked because `every` holds for an empty list. As soon as one call has
  // a status the buttons go, so the same calls can't be accepted twice.
  const isWaiting = states.length > 0 && states.every(({ status }) => !status);
  // Goes by the name of the raw call, so the buttons stay away even where the question's arguments
  // can't be read. One question among several calls is enough to hide them for all.
  const asks = states.some(({ toolCall }) => toolCall.function.name === 'ask_clarification');
  if (states.length === 0) return null;

  // Declining is an answer as well: the messages from the cancelled calls are sent to the
  // assistant, so it doesn't keep waiting. If there was nothing to cancel, nothing is sent.
  const decline = () => {
    const cancelled = cancelToolCalls();
    if (cancelled) void submitToolResponse(cancelled.toolMessages, cancelled.agentId);
  };
  return (
    <section className={styles.card}>
      <ul className={styles.calls}>
        {states.map((state) => (
          <Call key={state.toolCall.id} state={state} />
        ))}
      </ul>
      {isWaiting && !asks && (
        <div className={styles.foot}>
          <Button variant="primary" onClick={() => void runToolCalls()}>
            {t('accept')}
          </Button>
          <Button variant="opacity" onClick={decline}>
            {t('cancel')}
          </Button>
          <span className={styles.hint}>{t('assist_kqz_ops_suggestions_footer_label')}</span>
        </div>
      )}
    </section>
  );
}

function Call({ state: { toolCall, status } }: { state: ToolCallState }) {
  const { t } = useTranslation();
  const operation = tryRead(toolCall);
  const labelKey = operation && labels[operation.name];
  const statusKey = status && statusLabels[status];
  // The headline falls back step by step: the label of the operation, the question, and the tool's
  // own name where the arguments are unreadable or the question is empty.
  return (
    <li className={styles.call}>
      <div className={styles.head}>
        <span>{labelKey ? t(labelKey) : questionOf(operation) || toolCall.function.name}</span>
        {statusKey && <span className={styles.hint}>{t(statusKey)}</span>}
      </div>
      {changesOf(operation).map(({ kind, from, to }, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the same file may be moved and then deleted
        <div key={place} className={styles.path} data-kind={kind}>
          <span className={styles.kind}>{t(changeLabels[kind])}</span>
          <span>{from}</span>
          {to && (
            <>
              <UIIcon src={To} width={14} height={14} />
              <span>{to}</span>
            </>
          )}
        </div>
      ))}
    </li>
  );
}

/** What happens to one file or folder. */
interface PathChange {
  kind: 'create' | 'move' | 'copy' | 'rename' | 'delete';
  from: string;
  /**
   * Absent for creating and deleting, which concern one path; the arrow is then left out.
   */
  to?: string;
}

const changeLabels: Readonly<Record<PathChange['kind'], PlainMessageKey>> = {
  create: 'file_operation_create_folder',
  move: 'file_operation_move',
  copy: 'file_operation_copy',
  rename: 'file_operation_rename',
  delete: 'file_operation_delete',
};

/**
 * One row per path. A suggestion to create a folder and move two files gives three rows, in the
 * order in which they would run. Questions and unreadable calls give none.
 */
function changesOf(operation: FileOperation | undefined): PathChange[] {
  switch (operation?.name) {
    case 'create_folder':
      return [{ kind: 'create', from: operation.path }];
    case 'move_files':
    case 'copy_files': {
      const kind = operation.name === 'move_files' ? 'move' : 'copy';
      return operation.files.map(({ from_path, to_path }) => ({
        kind,
        from: from_path,
        to: to_path,
      }));
    }
    case 'rename_file': {
      const { path, newName } = operation;
      // The operation holds just the new name, so the full target is worked out with the function
      // the run uses.
      return [{ kind: 'rename', from: path, to: renamedPath(path, newName) }];
    }
    case 'delete_files':
      return operation.paths.map((path) => ({ kind: 'delete', from: path }));
    case 'suggest_file_operations':
      // Calls itself for each suggestion and joins the rows into one flat list.
      return operation.operations.flatMap(changesOf);
    default:
      return [];
  }
}

function questionOf(operation: FileOperation | undefined): string | undefined {
  return operation?.name === 'ask_clarification' ? operation.question : undefined;
}

/**
 * Catches the reader's errors because a throw while rendering would take down the whole card,
 * including the calls that can be read.
 */
function tryRead(toolCall: ToolCallState['toolCall']): FileOperation | undefined {
  try {
    return readFileOperation(toolCall);
  } catch {
    // The run will say so.
    return undefined;
  }
}
