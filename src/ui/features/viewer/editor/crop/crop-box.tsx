/*
 * Draws the crop frame over a picture, with handles to drag or to move by arrow keys. Crops are
 * stored for the film itself, while the frame works with insets, shares of the picture as it is on
 * screen; the geometry helpers convert both ways. During a drag the insets are held here and only
 * drawn. The end of a drag or a key step settles them: they become a crop again and go to onCrop.
 */
import { useState } from 'react';
import { useIntl } from 'react-intl';
import type { EditState } from '../edit-history.ts';
import * as styles from '../editor.css.ts';
import { arrowStep, useDrag } from '../use-drag.ts';
import {
  type CropHandleEdges,
  cropHandles,
  cropOfInsets,
  type Insets,
  insetsOnScreen,
  moveCrop,
  type Size,
} from './crop-geometry.ts';

interface CropBoxProps {
  edit: EditState;
  /** Keys may come faster than what they have done is drawn. */
  readEdit: () => EditState;
  /** The size of the film itself, in pixels. */
  film: Size;
  /** The size of the picture on screen, in pixels and turned. */
  screen: Size;
  onCrop: (crop: EditState['crop']) => void;
}

/** Pixels on screen. */
const smallest = 40;

/** The part of the picture that stays. What is cut away stays visible under a shade. */
export function CropBox({ edit, readEdit, film, screen, onCrop }: CropBoxProps) {
  // Set only while a handle is dragged. Otherwise the frame follows the edit, so that changes from
  // elsewhere show at once.
  const [held, setHeld] = useState<Insets>();
  const insets = held ?? insetsOnScreen(edit.crop, film, edit);
  // The smallest size as shares of the picture: on a screen of 800 × 400 pixels, 40 pixels are
  // 0.05 of the width and 0.1 of the height.
  const least = { width: smallest / screen.width, height: smallest / screen.height };
  const move = (edges: CropHandleEdges, x: number, y: number) => {
    // Starts from the stored crop and not from the held insets. A drag reports its whole way since
    // the press, so adding that to insets already moved would count it again and again.
    const latest = readEdit();
    const way = { x: x / screen.width, y: y / screen.height };
    return moveCrop(insetsOnScreen(latest.crop, film, latest), edges, way, least);
  };
  const settle = (next: Insets) => {
    setHeld(undefined);
    const latest = readEdit();
    const crop = cropOfInsets(next, film, latest);
    // Compared by content, as cropOfInsets may build a new object. A press without a move, or a
    // step against the edge, thus needn't become an edit.
    if (JSON.stringify(crop) !== JSON.stringify(latest.crop)) onCrop(crop);
  };
  // Where cropOfInsets gives no crop, the size shown is that of the whole film.
  const { width, height } = cropOfInsets(insets, film, edit) ?? film;
  // At 90 or 270 degrees the sides change places: a film of 1920 × 1080 is tagged 1080 × 1920, as
  // it is seen.
  const isTurned = edit.rotate % 180 !== 0;
  const percent = (share: number) => `${share * 100}%`;
  const place = {
    left: percent(insets.left),
    top: percent(insets.top),
    right: percent(insets.right),
    bottom: percent(insets.bottom),
  };
  return (
    <>
      <div className={styles.shade}>
        <div className={styles.lit} style={place} />
      </div>
      <div className={styles.crop} style={place}>
        <span className={styles.sizeTag}>
          {isTurned ? `${height} × ${width}` : `${width} × ${height}`}
        </span>
        {cropHandles.map((edges) => (
          <CropHandle
            key={edges.join(' ')}
            edges={edges}
            onMove={(x, y) => setHeld(move(edges, x, y))}
            onEnd={(x, y) => settle(move(edges, x, y))}
            onStep={(x, y) => settle(move(edges, x, y))}
          />
        ))}
      </div>
    </>
  );
}

interface CropHandleProps {
  edges: CropHandleEdges;
  /** Gets how far the pointer has moved since the press, in pixels. */
  onMove: (x: number, y: number) => void;
  onEnd: (x: number, y: number) => void;
  onStep: (x: number, y: number) => void;
}

/**
 * The keys are the edges of a handle joined by a blank, in the order cropHandles has them: "left
 * top" would find no label. The empty key is for a handle without edges, which moves the whole
 * box.
 */
const labels: Readonly<Record<string, { id: string; defaultMessage: string }>> = {
  top: { id: 'NV8Xtw', defaultMessage: 'Top Crop Slider. Use arrow keys to adjust' },
  bottom: { id: 'QLhtqE', defaultMessage: 'Bottom Crop Slider. Use arrow keys to adjust' },
  left: { id: '5jGDUN', defaultMessage: 'Left Crop Slider. Use arrow keys to adjust' },
  right: { id: 'r2i2x0', defaultMessage: 'Right Crop Slider. Use arrow keys to adjust' },
  'top left': { id: 'a7lZtV', defaultMessage: 'Top Left Crop Slider. Use arrow keys to adjust' },
  'top right': { id: 'G4Pxdu', defaultMessage: 'Top Right Crop Slider. Use arrow keys to adjust' },
  'bottom left': {
    id: 'IVwISB',
    defaultMessage: 'Bottom Left Crop Slider. Use arrow keys to adjust',
  },
  'bottom right': {
    id: '+Pql5f',
    defaultMessage: 'Bottom Right Crop Slider. Use arrow keys to adjust',
  },
  '': { id: 'crop_box', defaultMessage: 'Crop box. Use arrow keys to move' },
};

function CropHandle({ edges, onMove, onEnd, onStep }: CropHandleProps) {
  const intl = useIntl();
  const drag = useDrag({ onMove, onEnd });
  const name = edges.join(' ');
  const label = labels[name];
  return (
    // biome-ignore lint/a11y/useSemanticElements: it's moved, not pressed
    <div
      role="button"
      tabIndex={0}
      className={styles.cropHandle}
      data-edges={name}
      aria-label={label && intl.formatMessage(label)}
      {...drag}
      onKeyDown={(event) => {
        // Ten pixels on screen for each press, or one with Shift for fine work. Keys that give no
        // step, such as Tab, go on to the browser and to other handlers.
        const step = arrowStep(event.key, event.shiftKey ? 1 : 10);
        if (!step) return;
        event.preventDefault();
        event.stopPropagation();
        onStep(step.x, step.y);
      }}
    />
  );
}
