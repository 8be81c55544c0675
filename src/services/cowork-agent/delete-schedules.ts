import { record } from '#api/readers/fields.ts';
import { getp } from '#mesh/services.ts';

/** Nobody has more of them. A cloud that never ends its list must not keep us here. */
const mostPages = 20;

/** What was planned for a session goes along with it: no page shows it any more. */
export async function deleteSchedulesOf(sessionId: string): Promise<void> {
  const cloud = getp('hvk-api');
  const ids: string[] = [];
  let cursor: string | undefined;
  for (let count = 0; count < mostPages; count += 1) {
    const { schedules = [], next_cursor } = await cloud.callApiV2(
      'agentSchedulerListSchedulesForUser',
      { schedule_collection: 'cowork', ...(cursor && { cursor }) },
    );
    for (const { id, trigger } of schedules) {
      if (id && record(trigger?.payload)?.session_id === sessionId) ids.push(id);
    }
    cursor = next_cursor;
    if (!cursor) break;
  }
  for (const id of ids) await cloud.callApiV2('agentSchedulerDeleteSchedule', { schedule_id: id });
}
