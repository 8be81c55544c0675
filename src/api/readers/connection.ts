/*
 * Reads lists of connectors and connections out of the cloud's answers. Small readers for
 * branding, ids and connectors are built first and shared, so a connector looks the same alone and
 * within a connection. Entries that aren't records drop out, while an answer that is no list gives
 * undefined, not an empty list.
 */
import type {
  ConnectionRecord,
  ConnectorBranding,
  ConnectorRecord,
} from '../records/connection.ts';
import { flag, listOf, type Reader, record, recordOf, tagged, text } from './fields.ts';

const branding = recordOf<ConnectorBranding>({
  display_name: text,
  brief_description: text,
  icon_src: text,
  icon_dark_src: text,
  png_icon_src: text,
  png_icon_dark_src: text,
});
const ids = recordOf<NonNullable<ConnectorRecord['id_attrs']>>({
  id: text,
  type: text,
  platform: tagged,
});

const connector = recordOf<ConnectorRecord>({
  id_attrs: ids,
  branding,
  details: recordOf({ supports_upstream: flag, supports_team_auth: flag }),
  auth_details: recordOf({
    prompt_configuration: record,
    federated_connector_id: text,
    group_id: text,
  }),
});

/**
 * `Required` makes a missing reader a type error. `descendant` is left out because its reader is
 * built from these very fields.
 */
type Fields = Required<Omit<ConnectionRecord, 'descendant'>>;
const connectionFields: { [Name in keyof Fields]: Reader<Fields[Name]> } = {
  id_attributes: recordOf({ id: text, connector: ids }),
  connection_status: tagged,
  sync_status: recordOf({
    sync_progress: recordOf({ start_time: text, end_time: text, last_successful_sync_time: text }),
  }),
  metadata: recordOf<Fields['metadata']>({
    owner: recordOf<NonNullable<Fields['metadata']['owner']>>({ owner: tagged }),
    display_identifier: text,
  }),
  branding,
  connector,
  upgrade_available: flag,
};
/**
 * Has no reader for a further descendant, so reading goes one level deep.
 */
const descendant = recordOf<Omit<ConnectionRecord, 'descendant'>>(connectionFields);

export const readConnectors = listOf(connector);
export const readConnections = listOf(
  recordOf<ConnectionRecord>({ ...connectionFields, descendant }),
);
