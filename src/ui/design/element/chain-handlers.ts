/** One handler that runs both in turn. */
export function chainHandlers<Event>(
  first: (event: Event) => void,
  second: ((event: Event) => void) | undefined,
): (event: Event) => void {
  return (event) => {
    first(event);
    second?.(event);
  };
}
