/*
 * Draws as HTML what belongs to an answer besides its text: charts become tables, while search
 * results, pictures, videos and cited documents become lists of links. Each kind is brought into
 * the same shape of title and address, so drawLinks alone decides what can be clicked. Texts from
 * the answer are escaped just where they enter the markup, and kinds that aren't handled leave
 * nothing.
 */
import type { AssistantMessageProto } from '#schemas/conversation.ts';
import { type Chart, ValueFormat } from '#schemas/flair.ts';
import { escapeHtml } from '../server/html-page.ts';

/** What an answer shows beside its words, for those who read it in a browser. */
export function drawCards({ flair }: AssistantMessageProto): string {
  return flair
    .map(({ payloadOrEmpty }) => {
      const component =
        payloadOrEmpty.case === 'payload' ? payloadOrEmpty.value.component : undefined;
      switch (component?.case) {
        case 'chart':
          return drawFigures(component.value);
        case 'searchResults':
          return drawLinks(component.value.searchResults);
        case 'imageSet':
          // A picture leads to the page it was found on, and to the image itself only when there
          // is no such address.
          return drawLinks(
            component.value.images.map(({ altText, imageUrl, searchResult }) => ({
              title: searchResult?.title || altText,
              url: searchResult?.url || imageUrl,
            })),
          );
        case 'videoCard':
          return drawLinks([{ title: component.value.title, url: component.value.videoUrl }]);
        default:
          return '';
      }
    })
    .join('');
}

/** The documents that an answer names by marks such as "[1]". */
export function drawSources({ cited }: AssistantMessageProto): string {
  return drawLinks(cited.map((document) => ({ ...document, mark: document.index })));
}

/** Documents without an address, such as attached files, have only their names. */
export function drawLinks(links: readonly { title: string; url: string; mark?: string }[]): string {
  if (links.length === 0) return '';
  const items = links.map(({ title, url, mark }) => {
    const name = escapeHtml(title || url);
    // Only web addresses become links. One that begins with "javascript:" would run in the
    // reader's browser when clicked, so just its name is shown.
    const link = /^https?:/i.test(url) ? `<a href="${escapeHtml(url)}">${name}</a>` : name;
    return `<li>${mark ? `[${escapeHtml(mark)}] ` : ''}${link}</li>`;
  });
  return `<ul>${items.join('')}</ul>`;
}

function drawFigures({ title, xLabel, data }: Chart): string {
  const rows: string[][] = [];
  if (data.case === 'seriesData') {
    const { xAxis, series, yFormat, yUnit } = data.value;
    // The head has one cell for the labels and one for each series, in the same order as the cells
    // of the rows below. A series with fewer values than labels leaves its last cells empty.
    rows.push([xLabel, ...series.map(({ name }) => name)]);
    for (const [place, label] of xAxis.entries()) {
      rows.push([label, ...series.map(({ values }) => toFigure(values[place], yFormat, yUnit))]);
    }
  } else if (data.case === 'pieData') {
    const { slices, valueFormat, valueUnit } = data.value;
    for (const { name, value } of slices)
      rows.push([name, toFigure(value, valueFormat, valueUnit)]);
  }
  const lines = rows.map(
    (cells) => `<tr>${cells.map((cell) => `<td>${escapeHtml(cell)}</td>`).join('')}</tr>`,
  );
  return `<table><caption>${escapeHtml(title)}</caption>${lines.join('')}</table>`;
}

function toFigure(value: number | undefined, format: ValueFormat, unit: string): string {
  // What isn't known is no zero.
  if (value === undefined || !Number.isFinite(value)) return '';
  // Percent wins over a unit, and the value isn't multiplied: 12 becomes "12%". Without a unit,
  // nothing follows the number.
  const end = format === ValueFormat.PERCENT ? '%' : unit && ` ${unit}`;
  // Twelve digits hide the noise of floating point: 0.1 + 0.2 shows as 0.3.
  return value.toLocaleString('en', { maximumSignificantDigits: 12 }) + end;
}
