import type { SearchResult } from '#api/search-result.ts';

/** The names that stand before the fields in the text of a record. */
const labels = {
  description: 'Description',
  stageName: 'Stage ?Name',
  status: 'Status',
  subject: 'Subject',
  amount: 'Amount',
  closeDate: 'Close ?Date',
};

const anyLabel = `\\b(?:${Object.values(labels).join('|')})\\s*:`;

/** Salesforce records have their fields only in the text that the search found: puts them in place. */
export function liftSalesforceFields(result: SearchResult): SearchResult {
  const [text, ...otherTexts] = result.highlights?.body?.text ?? [];
  if (!text) return result;
  const description = readText(text, labels.description);
  const subject = readText(text, labels.subject)?.replace(/<\/?em>/g, '');
  const salesforce = {
    amount: readNumber(text, labels.amount),
    closeDate: text.match(
      new RegExp(`${labels.closeDate}\\s*:\\s*(\\d{4}-\\d{2}-\\d{2})`, 'i'),
    )?.[1],
    stageName: readText(text, labels.stageName),
    status: readText(text, labels.status),
  };
  const hasFields = Object.values(salesforce).some((value) => value !== undefined);
  return {
    ...result,
    ...(subject && { title: `${result.title} ${subject}` }),
    ...(description && {
      highlights: {
        ...result.highlights,
        body: { ...result.highlights?.body, text: [description, ...otherTexts] },
      },
    }),
    ...(hasFields && { fileTypeExtraData: { salesforce } }),
  };
}

/** The text of a label, up to the next label. */
function readText(text: string, label: string): string | undefined {
  const [, after] = text.split(new RegExp(`\\b${label}\\s*:`, 'i'));
  return after?.split(new RegExp(anyLabel, 'i'))[0]?.trim() || undefined;
}

function readNumber(text: string, label: string): number | undefined {
  const digits = text.match(new RegExp(`\\b${label}\\s*:\\s*([\\d.]+)`, 'i'))?.[1];
  const number = Number(digits);
  return Number.isNaN(number) ? undefined : number;
}
