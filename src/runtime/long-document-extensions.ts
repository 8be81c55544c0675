/** Files to choose from when the chat offers to sum up a long document. */
export const longDocumentExtensions: readonly string[] = [
  'docx',
  'doc',
  'pdf',
  'md',
  'txt',
  'rtf',
  'pptx',
  'pptm',
  'odp',
  'csv',
  'tsv',
  'xls',
  'xlsx',
];
