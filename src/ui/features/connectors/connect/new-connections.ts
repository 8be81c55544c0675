import { typeOfConnection } from '../model/connection-states.ts';
import type { ConnectorConnection } from '../model/connector-records.ts';

type Connections = readonly ConnectorConnection[];

/** Whether there are more of the type. One that replaces another isn't new. */
export function hasNewConnectionOfType(before: Connections, after: Connections, type: string) {
  const count = (connections: Connections) =>
    connections.filter((it) => (typeOfConnection(it) ?? 'unknown') === type).length;
  return count(after) > count(before);
}

/** Connections of some types whose ids weren't there before. */
export function findNewConnections(
  before: Connections,
  after: Connections,
  types: readonly string[],
): ConnectorConnection[] {
  const known = new Set(before.map(({ id_attributes }) => id_attributes?.id));
  return after.filter(
    (it) => types.includes(typeOfConnection(it) ?? '') && !known.has(it.id_attributes?.id),
  );
}
