/** Milliseconds between two looks at where the user has scrolled to. */
export const scrollInterval = 50;

/** Runs at once, and then at most once in each interval; the last call always counts. */
export function throttle(run: () => void, interval = scrollInterval) {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let isWaiting = false;
  const next = () => {
    timer = undefined;
    if (!isWaiting) return;
    isWaiting = false;
    call();
  };
  const call = () => {
    if (timer !== undefined) {
      isWaiting = true;
      return;
    }
    timer = setTimeout(next, interval);
    run();
  };
  return { call, cancel: () => clearTimeout(timer) };
}
