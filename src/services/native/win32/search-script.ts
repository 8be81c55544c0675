/** Columns of the system's index, in the order in which results have them. */
const columns = [
  'SYSTEM.SEARCH.RANK',
  'SYSTEM.ITEMNAME',
  'SYSTEM.ITEMTYPE',
  'SYSTEM.ITEMFOLDERPATHDISPLAY',
  'SYSTEM.ITEMPATHDISPLAY',
  'SYSTEM.FILEEXTENSION',
  'SYSTEM.DATEACCESSED',
  'SYSTEM.MIMETYPE',
  'SYSTEM.DATEMODIFIED',
  'SYSTEM.SIZE',
];

/** The code page of UTF-8. */
const outputCodePage = 65001;

export interface IndexStatement {
  limit: number;
  /** All conditions have to hold. */
  conditions: readonly string[];
  orderBy: string;
}

/** A statement for the system's index. */
export function indexStatement({ limit, conditions, orderBy }: IndexStatement): string {
  const where = conditions.filter(Boolean).map((condition) => `(${condition})`);
  return [
    `SELECT TOP ${limit} ${columns.join(', ')}`,
    'FROM SystemIndex',
    `WHERE ${where.join(' AND ')}`,
    `ORDER BY ${orderBy}`,
  ].join(' ');
}

/**
 * A script for PowerShell that asks the index and prints the rows as JSON, nothing when there are
 * none. The statement travels as base64, so that no character of it can be one of the script.
 */
export function searchScript(statement: string): string {
  const encoded = Buffer.from(statement, 'utf16le').toString('base64');
  return [
    `chcp ${outputCodePage}`,
    `$sql = [System.Text.Encoding]::Unicode.GetString([System.Convert]::FromBase64String('${encoded}'))`,
    "$provider = 'Provider=Search.CollatorDSO;Extended Properties=''Application=Windows'';'",
    '$connector = new-object system.data.oledb.oledbdataadapter -argument $sql, $provider',
    '$dataset = new-object system.data.dataset',
    `if ($connector.fill($dataset)) { $dataset.tables[0] | select-object ${columns.join(',')} | ConvertTo-Json }`,
  ].join('\n');
}

export function sqlStringLiteral(text: string): string {
  return `'${text.replaceAll("'", "''")}'`;
}

/** A pattern in which the text stands for itself. */
export function likePattern(text: string): string {
  return text.replaceAll(/[%_[]/g, '[$&]');
}
