import type { ReactNode } from 'react';
import { Checkbox, type CheckboxProps } from '#ui/design/checkbox/checkbox.tsx';
import { joinClasses } from '#ui/design/element/join-classes.ts';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { Plus } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Radio, type RadioProps } from '#ui/design/radio/radio.tsx';
import * as styles from './choice-tile.css.ts';

export interface ChoiceTileProps extends Pick<CheckboxProps, 'checked' | 'onChange' | 'disabled'> {
  name: string;
  /** Tells it from others of the same name, such as the path of a folder. */
  detail?: string | undefined;
  icon: ReactNode;
}

/** One of several things that can be chosen together. */
export function ChoiceTile({ name, detail, icon, ...control }: ChoiceTileProps) {
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the check box is inside.
    <label className={joinClasses(styles.tile, styles.large)}>
      <Checkbox {...control} className={styles.control} />
      {icon}
      <span className={styles.texts}>
        <b className={styles.name}>{name}</b>
        {detail && <span className={styles.detail}>{detail}</span>}
      </span>
      <TileMark isOn={control.checked === true} />
    </label>
  );
}

export interface AnswerTileProps extends Pick<RadioProps, 'name' | 'checked' | 'onChange'> {
  label: string;
  /** Others can be chosen beside it. */
  isOneOfSeveral?: boolean;
  className?: string;
}

/** One of several answers to a question. The arrow keys choose where only one can be given. */
export function AnswerTile({
  label,
  isOneOfSeveral = false,
  className,
  ...control
}: AnswerTileProps) {
  const Control = isOneOfSeveral ? Checkbox : Radio;
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: the button is inside.
    <label className={joinClasses(styles.tile, className)}>
      <Control {...control} className={styles.control} />
      <span className={styles.answer}>{label}</span>
    </label>
  );
}

/** Whether the tile is chosen, for who sees no colours. */
export function TileMark({ isOn }: { isOn: boolean }) {
  return (
    <span className={styles.mark} data-is-on={isOn || undefined} aria-hidden="true">
      <UIIcon src={isOn ? Check : Plus} width={isOn ? 14 : 18} height={isOn ? 14 : 18} />
    </span>
  );
}
