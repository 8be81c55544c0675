/*
 * Draws a tile that opens a dialog with several choices and marks whether one of them is taken. It
 * holds no state: the parent says what is chosen and opens the dialog in onClick.
 */
import type { ReactNode } from 'react';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import * as styles from '../frame/choice-tile.css.ts';
import { TileMark } from '../frame/choice-tile.tsx';

export interface ConnectionButtonProps {
  name: string;
  description: string;
  icon: ReactNode;
  /** One of the things behind the tile is chosen. */
  isChosen: boolean;
  onClick: () => void;
}

/** Stands for several things to choose, which a dialog shows. */
export function ConnectionButton({
  name,
  description,
  icon,
  isChosen,
  onClick,
}: ConnectionButtonProps) {
  // A false isChosen becomes undefined to leave the attribute out; React would otherwise write
  // "false", and a selector for its mere presence would match.
  return (
    <StylelessButton
      className={joinClasses(styles.tile, styles.large)}
      aria-haspopup="dialog"
      data-is-chosen={isChosen || undefined}
      onClick={onClick}
    >
      {icon}
      <span className={styles.texts}>
        <b className={styles.name}>{name}</b>
        <span className={styles.detail}>{description}</span>
      </span>
      <TileMark isOn={isChosen} />
    </StylelessButton>
  );
}
