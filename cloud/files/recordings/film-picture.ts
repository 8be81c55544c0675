import { pictureSizes } from '#api/picture-sizes.ts';
import type { Store } from '../../store/store.ts';
import { readContents } from '../recent-contents.ts';
import type { StoredEntry } from '../stored-entry.ts';
import { runFfmpeg, runFfprobe } from './run-ffmpeg.ts';
import { toScreenColors } from './screen-colors.ts';

/** Pictures that were asked for, by film and time: lists ask for the same ones again and again. */
const pictures = new Map<string, Promise<Uint8Array<ArrayBuffer>>>();
/** How many are kept: each has some 100 kB. */
const mostPictures = 200;

/**
 * A JPEG that stands for a film in lists and before it plays: what somebody has chosen, or its beginning.
 *
 * @param size one of `pictureSizes`
 */
export function pictureOfFilm(
  file: StoredEntry,
  store: Store,
  size?: string | null,
): Promise<Uint8Array<ArrayBuffer>> {
  const { width } = pictureSizes.find(({ name }) => name === size) ?? pictureSizes[1];
  const time = chosenPictures(store).get(file.id)?.value ?? 0;
  const key = `${file.rev} ${time} ${width}`;
  const known = pictures.get(key);
  if (known) return known;
  const picture = drawPicture(readContents(file, store), file.name, time, width);
  pictures.set(key, picture);
  picture.catch(() => pictures.delete(key));
  const [oldest = ''] = pictures.keys();
  if (pictures.size > mostPictures) pictures.delete(oldest);
  return picture;
}

async function drawPicture(film: Uint8Array, name: string, time: number, width: number) {
  const colors = toScreenColors(await runFfprobe(film, name), 'picture');
  return runFfmpeg(film, {
    name,
    ending: 'jpg',
    input: ['-ss', String(time)],
    // JPEG files have no pixels that are wider than high.
    output: [
      ...['-frames:v', '1', '-q:v', '4'],
      ...['-vf', `scale=round(iw*sar):ih,setsar=1,scale='min(${width},iw)':-2,${colors}`],
    ],
  });
}

/** Seconds into a film, by the id of its file. */
export function chosenPictures(store: Store) {
  return store.records<number>('video-thumbnail');
}
