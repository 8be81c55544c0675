/** Class names joined by single spaces; whatever is empty or false is left out. */
export function joinClasses(...classNames: readonly (string | false | null | undefined)[]): string {
  return classNames.filter(Boolean).join(' ');
}
