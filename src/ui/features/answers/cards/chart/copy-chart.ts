/*
 * Turns the charts among the cards of an answer into rows of text, and these into Markdown or
 * HTML. Both writers take what findCharts returns, so they hold the same figures in the same
 * order.
 */
import type { FlairEnvelope } from '#chat-model/flair.ts';
import { readChart, toTable } from './chart-data.ts';

/** The figures of a chart, for where it can't be drawn. */
export interface CopiedChart {
  title: string;
  /** The names of the columns come first. */
  rows: readonly (readonly string[])[];
}

export function findCharts(cards: readonly FlairEnvelope[], locale: string): CopiedChart[] {
  return cards.flatMap(({ payload_or_empty: content }) => {
    const component = content?.['.tag'] === 'payload' ? content.component : undefined;
    // True asks for up to 15 significant digits in place of the rounded ones on screen.
    const data = component?.['.tag'] === 'chart' && readChart(component, locale, true);
    if (!data) return [];
    const { names, rows } = toTable(data);
    const { title = '', x_label: axis = '' } = component;
    return { title, rows: [[axis, ...names], ...rows] };
  });
}

export function toMarkdownTable({ title, rows }: CopiedChart): string {
  const lines = rows.map((cells) => {
    // A line break would end the row and a bare pipe the cell, so a|b is written as a\|b.
    const texts = cells.map((cell) => cell.replace(/\s+/g, ' ').replaceAll('|', '\\|'));
    return `| ${texts.join(' | ')} |`;
  });
  const [head = '', ...others] = lines;
  // One cell for each column of the head: three columns give | --- | --- | --- |.
  const rule = `|${' --- |'.repeat(rows[0]?.length ?? 0)}`;
  return [...(title ? [title, ''] : []), head, rule, ...others].join('\n');
}

export function toHtmlTable({ title, rows }: CopiedChart): string {
  const table = document.createElement('table');
  if (title) table.createCaption().textContent = title;
  for (const cells of rows) {
    const row = table.insertRow();
    // As textContent, markup within a name stays plain text.
    for (const cell of cells) row.insertCell().textContent = cell;
  }
  return table.outerHTML;
}
