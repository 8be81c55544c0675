/*
 * Fits the film into the room there is and lays the crop box over it. The measured size of the
 * stage gives one scale, from which both the screen, which has the shape after turning, and the
 * unturned film element get their sizes. The player is put into that element from outside through
 * the container ref, so nothing is rendered in it here.
 */
import { type RefObject, useRef } from 'react';
import { useElementSize } from '../media/use-element-size.ts';
import { CropBox } from './crop/crop-box.tsx';
import type { Size } from './crop/crop-geometry.ts';
import type { EditState } from './edit-history.ts';
import * as styles from './editor.css.ts';

interface FilmStageProps {
  edit: EditState;
  readEdit: () => EditState;
  /** The size of the film itself, in pixels. */
  film: Size;
  isAudio: boolean;
  /** The element into which the player is put. */
  container: RefObject<HTMLDivElement | null>;
  onCrop: (crop: EditState['crop']) => void;
}

/** The picture as it will be: turned first, mirrored second. */
export function FilmStage({ edit, film, isAudio, container, ...props }: FilmStageProps) {
  const ref = useRef<HTMLDivElement>(null);
  const room = useElementSize(ref);
  // At 90 or 270 degrees the sides change places: a film of 1920 by 1080 needs room for 1080 by
  // 1920.
  const isTurned = edit.rotate % 180 !== 0;
  const shape = isTurned ? { width: film.height, height: film.width } : film;
  // A sound has no size.
  const scale = film.width
    ? Math.min(room.width / shape.width, room.height / shape.height) || 0
    : 0;
  const screen = { width: shape.width * scale, height: shape.height * scale };
  const mirror = edit.horizontalFlip ? 'scaleX(-1) ' : '';
  return (
    <div ref={ref} className={styles.stage}>
      <div className={styles.screen} style={screen}>
        <div
          ref={container}
          className={styles.film}
          style={{
            width: film.width * scale,
            height: film.height * scale,
            transform: `${mirror}rotate(${edit.rotate}deg)`,
          }}
        />
        {!isAudio && scale > 0 && <CropBox {...props} edit={edit} film={film} screen={screen} />}
      </div>
    </div>
  );
}
