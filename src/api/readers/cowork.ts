/*
 * Reads coding sessions, their events, restricted APIs and folder activity. The lists that an
 * answer is about are wrapped in `needed`: one of another form throws, while one that is absent or
 * null is just left out. Single entries that aren't records are dropped without failing the page.
 */
import type {
  CodingSessionEvent,
  CodingSessionRecord,
  FolderChangeRecord,
  FolderEvent,
  RestrictedApi,
  RestrictedApiProvider,
} from '../records/cowork.ts';
import { flag, listOf, needed, number, recordOf, tagged, text } from './fields.ts';

export const readCodingSession = recordOf<CodingSessionRecord>({
  session_id: text,
  title: text,
  havlund_path: text,
  created_at: number,
  last_updated: number,
  agent_runtime: tagged,
  agent_model: text,
});

/**
 * With `events: 'x'` the whole read throws, with `events: []` it gives an empty page.
 */
export const readEventPage = recordOf({
  events: needed(
    listOf(
      recordOf<CodingSessionEvent>({
        event: recordOf<NonNullable<CodingSessionEvent['event']>>({
          session_id: text,
          event_type: tagged,
          message: text,
          message_format: tagged,
          message_type: text,
        }),
        // Text is tried first and kept as it is; a number such as 12 becomes '12', so callers meet
        // only one type.
        revision: (value) => text(value) ?? number(value)?.toString(),
      }),
    ),
  ),
  has_more: flag,
});

/** Saved again later, so one that can't be read must not pass for one that isn't there. */
export const readRestrictedApis = recordOf({
  providers: needed(
    listOf(
      recordOf<RestrictedApiProvider>({
        provider: tagged,
        restricted_apis: listOf(
          recordOf<RestrictedApi>({ api_path: text, approval_status: tagged }),
        ),
      }),
    ),
  ),
});

/**
 * `cursor` and `has_more` aren't `needed`: with a wrong type they are merely missing, and the
 * changes still count.
 */
export const readFolderChanges = recordOf({
  changes: needed(
    listOf(
      recordOf<FolderChangeRecord>({
        path: text,
        previous_path: text,
        is_dir: flag,
        reason: tagged,
      }),
    ),
  ),
  cursor: text,
  has_more: flag,
});

/**
 * Here `account_id` must be a number; one sent as text is dropped, and the rest of the actor
 * stays.
 */
export const readFolderEvents = recordOf({
  events: needed(
    listOf(
      recordOf<FolderEvent>({
        object_metadata: tagged,
        op_type: tagged,
        timestamp_us: number,
        actor: recordOf<NonNullable<FolderEvent['actor']>>({
          display_name: text,
          photo_url: text,
          account_id: number,
          coding_agent_attribution: recordOf({ session_id: text }),
        }),
      }),
    ),
  ),
  cursor: text,
  has_more: flag,
});
