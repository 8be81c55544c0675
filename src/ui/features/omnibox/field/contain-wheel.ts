/** Keeps the wheel from moving what lies behind the element. Returns what ends that. */
export function containWheel(element: HTMLElement): () => void {
  const contain = (event: WheelEvent) => {
    const { scrollTop, scrollHeight, clientHeight } = element;
    const isAtEnd =
      event.deltaY < 0 ? scrollTop <= 0 : scrollTop + clientHeight >= scrollHeight - 1;
    if (scrollHeight > clientHeight && !isAtEnd) return;
    event.preventDefault();
    event.stopPropagation();
  };
  // Browsers don't wait for what a listener says unless they are told to.
  element.addEventListener('wheel', contain, { passive: false });
  return () => element.removeEventListener('wheel', contain);
}
