/*
 * Building blocks for the settings tabs: a titled section and rows that hold radio buttons, a
 * checkbox or a button. The rows keep no state of their own: they show what the props say and
 * report input through callbacks, so a choice stays visible only when the caller passes the new
 * value back.
 */
import { type ReactNode, useId } from 'react';
import * as styles from '../settings.css.ts';

export function SettingsSection({ title, children }: { title: string; children: ReactNode }) {
  // Ties the section to its heading for screen readers; a generated id keeps several sections on
  // one page apart.
  const id = useId();
  return (
    <section aria-labelledby={id} className={styles.section}>
      <h2 id={id} className={styles.heading}>
        {title}
      </h2>
      {children}
    </section>
  );
}

export interface RadioOption<Value> {
  value: Value;
  label: ReactNode;
  /**
   * Takes the place of the visible label as the control's name for screen readers; without it the
   * label's text counts.
   */
  ariaLabel?: string;
}

export interface RadioRowsProps<Value> {
  /** Names the group for the browser. */
  name: string;
  options: readonly RadioOption<Value>[];
  /**
   * Undefined checks no option, as while the setting is still unknown.
   */
  value: Value | undefined;
  disabled?: boolean;
  onChange: (value: Value) => void;
}

/** One of several. */
export function RadioRows<Value extends string | number>({
  name,
  options,
  value,
  disabled = false,
  onChange,
}: RadioRowsProps<Value>) {
  return options.map((option) => (
    <label key={option.value} className={styles.row}>
      <span className={styles.label}>{option.label}</span>
      <input
        type="radio"
        className={styles.control}
        name={name}
        aria-label={option.ariaLabel}
        checked={option.value === value}
        disabled={disabled}
        onChange={() => onChange(option.value)}
      />
    </label>
  ));
}

export interface CheckboxRowProps {
  label: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export function CheckboxRow({ label, checked, onChange }: CheckboxRowProps) {
  return (
    <label className={styles.row}>
      <span className={styles.label}>{label}</span>
      <input
        type="checkbox"
        className={styles.control}
        checked={checked}
        onChange={(event) => onChange(event.target.checked)}
      />
    </label>
  );
}

export interface ButtonRowProps {
  label: string;
  /**
   * An empty text draws no value, the same as leaving it out.
   */
  value?: string;
  onClick: () => void;
}

export function ButtonRow({ label, value, onClick }: ButtonRowProps) {
  return (
    <button type="button" className={styles.row} onClick={onClick}>
      <span className={styles.label}>{label}</span>
      {value && <span className={styles.value}>{value}</span>}
    </button>
  );
}
