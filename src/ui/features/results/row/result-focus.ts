/** What has the keyboard in a row of results, with the result's id. */
export const resultSelector = '[data-result-id]';

/** Moves the keyboard to the next row of the page, or the one before. False where there is none. */
export function moveBetweenResults(step: 1 | -1): boolean {
  const rows = [...document.querySelectorAll<HTMLElement>(resultSelector)];
  const next = rows[rows.findIndex((row) => row.matches(':focus')) + step];
  next?.focus();
  return next !== undefined;
}
