/*
 * Translates a tree of conditions into one SQL expression with placeholders, and a list of the
 * values to bind to them. Groups are translated by recursion, and the texts and values of their
 * parts are joined in the same order, since the placeholders are filled by position.
 */
import type { SQLInputValue } from 'node:sqlite';
import type { JsonCondition } from '#services/connectors/update-time-conditions.ts';

/** A condition with its values. */
export interface SqlCondition {
  sql: string;
  values: SQLInputValue[];
}

/** For the column "metadata" of an engine's database. Paths and values are bound: conditions come from other processes. */
export function toSqlCondition(condition: JsonCondition): SqlCondition {
  switch (condition.type) {
    case 'presence':
      return { sql: 'json_extract(metadata, ?) IS NOT NULL', values: [condition.path] };
    case 'comparison': {
      const { path, operator, value } = condition;
      return { sql: comparisons[operator], values: [path, value] };
    }
    case 'all':
    case 'any': {
      const parts = condition.conditions.map(toSqlCondition);
      const isAll = condition.type === 'all';
      // The parentheses added below keep a nested group together: "all" of A and an "any" of B and
      // C gives (A AND (B OR C)). An empty "all" becomes TRUE and an empty "any" FALSE.
      const sql = parts.map((part) => part.sql).join(isAll ? ' AND ' : ' OR ');
      return {
        sql: sql ? `(${sql})` : String(isAll).toUpperCase(),
        values: parts.flatMap(({ values }) => values),
      };
    }
    default:
      throw new TypeError(`Unknown condition: ${JSON.stringify(condition satisfies never)}`);
  }
}

type Comparison = Extract<JsonCondition, { type: 'comparison' }>;

/**
 * Each text takes the path first and the value second. A missing path yields NULL, which fulfils
 * only NotEquals, thanks to IS NOT. SQLite has no `folded` of its own, so the connection must
 * define it.
 */
const comparisons: Readonly<Record<Comparison['operator'], string>> = {
  Equals: 'json_extract(metadata, ?) = ? COLLATE NOCASE',
  NotEquals: 'json_extract(metadata, ?) IS NOT ?',
  Contains: 'instr(folded(json_extract(metadata, ?)), folded(?)) > 0',
  GreaterThanOrEquals: 'json_extract(metadata, ?) >= ?',
  LessThanOrEquals: 'json_extract(metadata, ?) <= ?',
};
