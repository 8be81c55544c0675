import { type ReactNode, useId } from 'react';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import * as styles from '../settings.css.ts';

export interface SettingsSectionProps {
  title: string;
  /** Before the title, 20 px. */
  icon?: ReactNode;
  children?: ReactNode;
}

export function SettingsSection({ title, icon, children }: SettingsSectionProps) {
  const id = useId();
  return (
    <section aria-labelledby={id} className={styles.section}>
      <h2 id={id} className={styles.heading}>
        {icon}
        {title}
      </h2>
      {children}
    </section>
  );
}

/** What every row may have. */
interface RowProps {
  label: string;
  /** Below the label. */
  subtitle?: string | undefined;
  /** Before the label, 24 px. */
  icon?: ReactNode;
  disabled?: boolean;
}

export interface CheckboxRowProps extends RowProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export function CheckboxRow({ checked, onChange, ...row }: CheckboxRowProps) {
  const id = useId();
  return (
    <label className={styles.row} htmlFor={id} data-disabled={row.disabled || undefined}>
      <RowLabel {...row} />
      <Checkbox
        id={id}
        checked={checked}
        disabled={row.disabled}
        onChange={(event) => onChange(event.target.checked)}
      />
    </label>
  );
}

export interface ButtonRowProps extends RowProps {
  value?: string;
  onClick: () => void;
}

export function ButtonRow({ value, onClick, ...row }: ButtonRowProps) {
  return (
    <StylelessButton className={styles.row} disabled={row.disabled} onClick={onClick}>
      <RowLabel {...row} />
      {value && <span className={styles.value}>{value}</span>}
    </StylelessButton>
  );
}

export interface ActionRowProps extends RowProps {
  /** Controls at the end of the row, which does nothing by itself. */
  children: ReactNode;
}

export function ActionRow({ children, ...row }: ActionRowProps) {
  return (
    <div className={styles.row} data-disabled={row.disabled || undefined}>
      <RowLabel {...row} />
      {children}
    </div>
  );
}

function RowLabel({ label, subtitle, icon }: RowProps) {
  return (
    <>
      {icon}
      <span className={styles.label}>
        {label}
        {subtitle && <span className={styles.subtitle}>{subtitle}</span>}
      </span>
    </>
  );
}
