import * as styles from './drag-image.css.ts';

/** Pixels from the pointer to the corner of the image. */
const offset = -12;

/** What hangs on the pointer while items are dragged: the name of one, and how many there are. */
export function showDragImage(
  setImage: ((image: Element, x: number, y: number) => void) | null,
  { source, name, count }: { source: HTMLElement; name: string; count: number },
): void {
  if (!setImage) return;
  const image = document.createElement('div');
  image.className = styles.image;
  const text = document.createElement('span');
  text.className = styles.name;
  text.textContent = name;
  image.append(text);
  if (count > 1) {
    const badge = document.createElement('span');
    badge.className = styles.count;
    badge.textContent = String(count);
    image.append(badge);
  }
  // The theme's colours hold only inside the page.
  source.parentElement?.append(image);
  setImage(image, offset, offset);
  // The browser takes its picture right after the event.
  setTimeout(() => image.remove());
}
