import type { SearchHitFilter } from '#api/records/search-hit.ts';

export interface SearchOptions {
  filters?: readonly SearchHitFilter[];
  /** Paths of folders: only what lies below one of them. */
  folders?: readonly string[];
  /** Types of apps: only what is in one of them, or has one of these addresses. */
  apps?: readonly string[];
  /** The part of an item in which the words have to stand; any part unless told. */
  in?: 'title' | 'body';
  /** Leaves out what has only some of the words, also when nothing has all of them. */
  hasAllWords?: boolean;
  limit: number;
}

/** A condition of SQL on the table `workspace_items`, and the values for its question marks. */
export interface Condition {
  sql: string;
  values: (string | number)[];
}

/**
 * Filters of one kind widen each other, filters of different kinds narrow. Those of unknown kinds let
 * everything through.
 */
export function conditionOf({
  filters = [],
  folders,
  apps,
}: Pick<SearchOptions, 'filters' | 'folders' | 'apps'>): Condition {
  const kinds = Map.groupBy(filters, ({ filter }) => filter['.tag']);
  const groups = [...kinds.values()].map((group) =>
    join(
      group.flatMap((filter) => conditionOfFilter(filter) ?? []),
      ' OR ',
    ),
  );
  if (apps) {
    // A statement takes only so many values, and stacks may hold more files.
    const places = '(SELECT value FROM json_each(?))';
    const listed = JSON.stringify(apps);
    groups.push({ sql: `app IN ${places} OR url IN ${places}`, values: [listed, listed] });
  }
  if (folders) {
    const below = folders.map((folder): Condition => {
      const start = folder.toLowerCase().replace(/\/?$/, '/');
      return { sql: 'path >= ? AND path < ?', values: [start, start.replace(/\/$/, '0')] };
    });
    groups.push(below.length > 0 ? join(below, ' OR ') : { sql: '0', values: [] });
  }
  return join(groups, ' AND ');
}

function join(conditions: readonly Condition[], operator: string): Condition {
  if (conditions.length === 0) return { sql: '1', values: [] };
  return {
    sql: conditions.map(({ sql }) => `(${sql})`).join(operator),
    values: conditions.flatMap(({ values }) => values),
  };
}

function conditionOfFilter({ filter }: SearchHitFilter): Condition | undefined {
  switch (filter['.tag']) {
    case 'connector_filter':
      return {
        sql: "app = ? OR app LIKE ? || ' %'",
        values: [String(filter.connector_id), String(filter.connector_id)],
      };
    case 'file_type_filter':
      return { sql: 'type = ?', values: [String(filter.file_type)] };
    case 'channel_filter': {
      // Clients write names as people do: "# harbor-buoy".
      const name = String(filter.channel_name ?? '').replace(/^#\s*/, '');
      return { sql: 'channel IN (?, ?)', values: [name, String(filter.channel_id ?? '')] };
    }
    case 'person_filter': {
      // Users write as much of a name as they need.
      const names = Array.isArray(filter.names) ? filter.names.map(String).filter(Boolean) : [];
      const isNamed = names.map(() => ' OR instr(folded(person), folded(?))').join('');
      const email = typeof filter.email === 'string' ? filter.email.toLowerCase() : '';
      return { sql: `email = ?${isNamed}`, values: [email, ...names] };
    }
    case 'time_range_filter': {
      const start = Date.parse(String(filter.start_datetime)) || 0;
      const end = Date.parse(String(filter.end_datetime)) || Number.MAX_SAFE_INTEGER;
      return { sql: 'updated BETWEEN ? AND ?', values: [start, end] };
    }
    default:
      return undefined;
  }
}
