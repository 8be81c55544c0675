/** The column template of a ratio of two whole numbers: "1:5" gives "1fr 5fr". */
export function gridRatioColumns(ratio: `${number}:${number}`): string {
  return ratio
    .split(':')
    .map((part) => `${part}fr`)
    .join(' ');
}
