import type { ModalProps } from '#ui/design/modal/modal.tsx';
import type { AgentSchedule, ScheduleChanges, ScheduleFrequency } from '../model/schedule.ts';
import type { ScheduleCopy } from './schedule-copy.ts';

/** What the dialog shows first. */
export type ScheduleView =
  | { kind: 'list' }
  | { kind: 'create' }
  /** The item may still be loading. */
  | { kind: 'edit'; itemId: string };

/** Operations that fail reject; the dialog tells the user. */
export interface ScheduleManagerModalProps<Payload> {
  open: boolean;
  onRequestClose: () => void;
  /** Texts that take the place of those for cowork sessions. */
  copy?: Partial<ScheduleCopy>;
  /** Whose schedules they are: names their forms on the disk. */
  ownerId: string;
  /** Undefined until the schedules have been loaded. */
  items: readonly AgentSchedule<Payload>[] | undefined;
  isLoading: boolean;
  isError?: boolean;
  listError?: unknown;
  initialView: ScheduleView;
  /** Leads back to the dialog from which this one was opened. */
  onBack?: (() => void) | undefined;
  /** For the moment in which one dialog takes the place of another. */
  overlayStyles?: ModalProps['overlayStyles'];
  /** Whether the user has to write something that the run starts with. */
  isInputRequired?: boolean;
  getInput: (item: AgentSchedule<Payload>) => string;
  createPayload: (input: string) => Payload;
  updatePayload: (item: AgentSchedule<Payload>, input: string) => Payload;
  onCreate: (payload: Payload, schedule: ScheduleFrequency) => Promise<unknown>;
  onUpdate: (id: string, changes: ScheduleChanges<Payload>) => Promise<unknown>;
  onDelete: (id: string) => Promise<unknown>;
  /** Without it, schedules can't be paused here. */
  onTogglePaused?: (item: AgentSchedule<Payload>) => Promise<unknown>;
  isTogglePausedDisabled?: (item: AgentSchedule<Payload>) => boolean;
  getTogglePausedDisabledTooltip?: (item: AgentSchedule<Payload>) => string | undefined;
}
