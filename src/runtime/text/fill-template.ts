/** "{page}" in an address becomes the value of that name. */
export function fillTemplate(
  template: string,
  values: Readonly<Record<string, string | number>>,
): string {
  return template.replace(/\{(\w+)\}|%7B(\w+)%7D/gi, (found, plain?: string, escaped?: string) => {
    const value = values[plain ?? escaped ?? ''];
    return value === undefined ? found : encodeURIComponent(value);
  });
}
