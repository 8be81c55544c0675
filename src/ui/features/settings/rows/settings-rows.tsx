import { type ReactNode, useId } from 'react';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import * as styles from '../settings.css.ts';

export function SettingsSection({ title, children }: { title: string; children: ReactNode }) {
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

export interface CheckboxRowProps {
  label: string;
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export function CheckboxRow({ label, checked, onChange }: CheckboxRowProps) {
  const id = useId();
  return (
    <label className={styles.row} htmlFor={id}>
      <span className={styles.label}>{label}</span>
      <Checkbox id={id} checked={checked} onChange={(event) => onChange(event.target.checked)} />
    </label>
  );
}

export interface ButtonRowProps {
  label: string;
  value?: string;
  onClick: () => void;
}

export function ButtonRow({ label, value, onClick }: ButtonRowProps) {
  return (
    <StylelessButton className={styles.row} onClick={onClick}>
      <span className={styles.label}>{label}</span>
      {value && <span className={styles.value}>{value}</span>}
    </StylelessButton>
  );
}
