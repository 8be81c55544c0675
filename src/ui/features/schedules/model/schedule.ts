/** On the hour: 0 to 23. */
export interface TimeOfDay {
  hourOfDay: number;
  /** Where hours and days count, such as "Europe/Paris"; absent where the user is when it is saved. */
  timeZone?: string;
}

/** How often something runs, as far as pages understand it. */
export type ScheduleFrequency =
  /** Either never, or by a rule that only the cloud understands. */
  | { kind: 'none' }
  | { kind: 'hourly' }
  /** At least 30. */
  | { kind: 'every_n_minutes'; minutes: number }
  | ({ kind: 'daily' } & TimeOfDay)
  /** From 0 for Sunday to 6, in the order in which they were chosen; never empty. */
  | ({ kind: 'weekly'; daysOfWeek: readonly number[] } & TimeOfDay);

/** Something that the cloud starts by itself. */
export interface AgentSchedule<Payload = unknown> {
  id: string;
  /** Whose schedule it is: of agents, or of cowork sessions. */
  collection: string;
  schedule: ScheduleFrequency;
  /** Nothing runs until the schedule is taken up again. */
  paused: boolean;
  /** What the cloud starts. */
  payload: Payload;
}

/** What is absent stays as it is. */
export type ScheduleChanges<Payload = unknown> = Partial<
  Pick<AgentSchedule<Payload>, 'schedule' | 'paused' | 'payload'>
>;

/** What the editor starts with. */
export const defaultFrequency: ScheduleFrequency = { kind: 'daily', hourOfDay: 9 };
