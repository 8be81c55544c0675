/*
 * Connects the general schedule manager to the schedules of one session. The list and the three
 * mutations share one description, coworkSchedules, and the modal gets the entries whose payload
 * names the session. Payloads that come in pass through parseCoworkSchedulePayload, which makes
 * both fields strings whatever was stored.
 */
import { useMemo } from 'react';
import { isRecord } from '#mesh/is-record.ts';
import { tagged } from '#runtime/logging/logger.ts';
import {
  type ScheduleList,
  ScheduleManagerModal,
  useCreateScheduleMutation,
  useDeleteScheduleMutation,
  useScheduleList,
  useUpdateScheduleMutation,
} from '#ui/features/schedules/entry.ts';

const log = tagged('cowork-page');

/** The session that is prompted, and what it is told. */
interface CoworkSchedulePayload {
  session_id: string;
  user_message: string;
}

/**
 * Made once, outside of the component, so that the list and the mutations work with the same
 * collection and query key.
 */
const coworkSchedules: ScheduleList<CoworkSchedulePayload> = {
  apiConfig: { collection: 'cowork', parsePayload: parseCoworkSchedulePayload },
  queryKey: ['schedules', 'cowork'],
};

export interface SchedulesModalProps {
  sessionId: string;
  onRequestClose: () => void;
}

/** When a session goes on by itself. */
export function SchedulesModal({ sessionId, onRequestClose }: SchedulesModalProps) {
  const { data, isLoading, isError, error } = useScheduleList(coworkSchedules);
  const { mutateAsync: create } = useCreateScheduleMutation(coworkSchedules);
  const { mutateAsync: update } = useUpdateScheduleMutation(coworkSchedules);
  const { mutateAsync: remove } = useDeleteScheduleMutation(coworkSchedules);
  // Stays undefined until there is data, which differs from an empty list. The filter is needed
  // because the query isn't told of the session.
  const items = useMemo(
    () => data?.filter(({ payload }) => payload.session_id === sessionId),
    [data, sessionId],
  );
  // When a text is changed, the rest of the payload is kept, and with it the session.
  // onTogglePaused gets the schedule as it is now, so it sends the opposite of its `paused`.
  return (
    <ScheduleManagerModal<CoworkSchedulePayload>
      open
      onRequestClose={onRequestClose}
      initialView={{ kind: 'list' }}
      ownerId={sessionId}
      items={items}
      isLoading={isLoading}
      isError={isError}
      listError={error}
      getInput={({ payload }) => payload.user_message}
      createPayload={(text) => ({ session_id: sessionId, user_message: text })}
      updatePayload={({ payload }, text) => ({ ...payload, user_message: text })}
      onCreate={(payload, schedule) => create({ payload, schedule, paused: false })}
      onUpdate={(scheduleId, changes) => update({ scheduleId, changes })}
      onDelete={remove}
      onTogglePaused={({ id, paused }) => update({ scheduleId: id, changes: { paused: !paused } })}
    />
  );
}

/** What is missing is empty: such a schedule belongs to no session. */
export function parseCoworkSchedulePayload(payload: unknown): CoworkSchedulePayload {
  if (!isRecord(payload)) {
    // typeof null is 'object', so null is named separately. Only the type is logged, not the
    // content.
    const payloadType = payload === null ? 'null' : typeof payload;
    log.warnRemoteNoPii('CoWork schedule payload is not an object', { payloadType });
  }
  // Each field is judged by itself: { session_id: 5, user_message: 'Hi' } gives an empty
  // session_id and keeps 'Hi'.
  const { session_id, user_message } = isRecord(payload) ? payload : {};
  return {
    session_id: typeof session_id === 'string' ? session_id : '',
    user_message: typeof user_message === 'string' ? user_message : '',
  };
}
