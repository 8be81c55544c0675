import { type ComponentPropsWithRef, type ReactNode, useId } from 'react';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Checkbox } from '#ui/design/checkbox/checkbox.tsx';
import { SegmentedControl } from '#ui/design/segmented-control/segmented-control.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './settings-rows.css.ts';

export interface SettingsSectionProps {
  title: ReactNode;
  /** Stands before the title, with 20 px. */
  icon?: ReactNode;
  /** The rows. */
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
export interface RowProps {
  label: ReactNode;
  /** A text below the label. */
  subtitle?: string | undefined;
  /** Stands before the label, with 24 px. */
  icon?: ReactNode;
  disabled?: boolean;
  /** Explains the row while the pointer rests on it. */
  tooltip?: ReactNode;
  /** "alert" draws the label in red, for what ends something. */
  tone?: 'alert' | undefined;
  /** Controls at the end of the row, which work by themselves. */
  actions?: ReactNode;
  /** The controls show only while the row is hovered or has the keyboard. */
  showsActionsOnHover?: boolean;
}

export interface CheckboxRowProps extends RowProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
}

export function CheckboxRow({ checked, onChange, ...row }: CheckboxRowProps) {
  return (
    <PressableRow
      {...row}
      role="checkbox"
      aria-checked={checked}
      onClick={() => onChange(!checked)}
      end={<Checkbox readOnly tabIndex={-1} checked={checked} disabled={row.disabled} />}
    />
  );
}

export interface ButtonRowProps extends RowProps {
  /** The setting as it stands now, in words. */
  value?: ReactNode;
  onClick: () => void;
}

export function ButtonRow({ value, onClick, ...row }: ButtonRowProps) {
  return (
    <PressableRow
      {...row}
      onClick={onClick}
      end={value && <span className={styles.value}>{value}</span>}
    />
  );
}

export interface ActionRowProps extends RowProps {
  /** Controls at the end of the row, which does nothing by itself. */
  children?: ReactNode;
}

export function ActionRow({ children, ...row }: ActionRowProps) {
  return (
    <Row {...row} actions={children ?? row.actions}>
      <div className={styles.main} data-disabled={row.disabled || undefined} data-tone={row.tone}>
        <RowTexts {...row} />
      </div>
    </Row>
  );
}

export interface SegmentRowProps<Value extends string | number> extends RowProps {
  label: string;
  value: Value;
  /** A few options, which are all in view. */
  options: readonly { value: Value; label: string }[];
  onChange: (value: Value) => void;
}

export function SegmentRow<Value extends string | number>({
  value,
  options,
  onChange,
  ...row
}: SegmentRowProps<Value>) {
  return (
    <ActionRow {...row}>
      <SegmentedControl
        aria-label={row.label}
        selectedValue={value}
        onSelection={(chosen) => {
          const option = options.find((each) => each.value === chosen);
          if (option) onChange(option.value);
        }}
      >
        {options.map((option) => (
          <SegmentedControl.Option key={option.value} value={option.value}>
            {option.label}
          </SegmentedControl.Option>
        ))}
      </SegmentedControl>
    </ActionRow>
  );
}

interface PressableRowProps
  extends RowProps,
    Omit<ComponentPropsWithRef<'button'>, keyof RowProps | 'children'> {
  /** Stands at the end of the row, and shows how the setting stands. */
  end?: ReactNode;
}

/** A row that is one button, whatever it is to those who hear it. */
export function PressableRow({
  label,
  subtitle,
  icon,
  disabled,
  tooltip,
  tone,
  actions,
  showsActionsOnHover,
  end,
  ...button
}: PressableRowProps) {
  return (
    <Row actions={actions} showsActionsOnHover={showsActionsOnHover}>
      <Tooltip title={tooltip} isDisabled={!tooltip} {...(!tooltip && { ariaDescription: '' })}>
        <StylelessButton {...button} className={styles.main} disabled={disabled} data-tone={tone}>
          <RowTexts label={label} subtitle={subtitle} icon={icon} />
          {end}
        </StylelessButton>
      </Tooltip>
    </Row>
  );
}

function Row({
  actions,
  showsActionsOnHover = false,
  children,
}: {
  actions?: ReactNode;
  showsActionsOnHover?: boolean | undefined;
  children: ReactNode;
}) {
  return (
    <div className={styles.row}>
      {children}
      {actions && (
        <div className={styles.actions} data-waits-for-hover={showsActionsOnHover || undefined}>
          {actions}
        </div>
      )}
    </div>
  );
}

function RowTexts({ label, subtitle, icon }: Pick<RowProps, 'label' | 'subtitle' | 'icon'>) {
  return (
    <>
      {icon}
      <span className={styles.texts}>
        {label}
        {subtitle && <span className={styles.subtitle}>{subtitle}</span>}
      </span>
    </>
  );
}
