import { joinClasses } from '../element/join-classes.ts';
import { ChevronDown } from '../icons/component-glyphs.ts';
import { UIIcon } from '../icons/ui-icon.tsx';
import { stateOverlay } from '../theme/state-overlay.ts';
import * as styles from './date-picker.css.ts';

/** Years before and after the one in view. */
const reach = 10;

export interface YearDropdownProps {
  id: string | undefined;
  label: string;
  year: number;
  options: readonly number[] | undefined;
  onChange: (year: number) => void;
}

/** A small button with the platform's own list of years. */
export function YearDropdown({ id, label, year, options, onChange }: YearDropdownProps) {
  const years =
    options ?? Array.from({ length: 2 * reach + 1 }, (_, index) => year - reach + index);
  const overlay = stateOverlay();
  return (
    <span
      {...overlay}
      className={joinClasses('tvm-DatePicker-year', overlay.className, styles.yearDropdown)}
    >
      <UIIcon src={ChevronDown} size="small" />
      <select
        id={id}
        data-testid="tvmDatePickerYearDropdown"
        aria-label={label}
        value={year}
        onChange={({ currentTarget }) => {
          const chosen = Number.parseInt(currentTarget.value, 10);
          if (!Number.isNaN(chosen)) onChange(chosen);
        }}
        className={styles.yearSelect}
      >
        {/* Without it the first option would count as chosen, and choosing it change nothing. */}
        {!years.includes(year) && (
          <option value={year} hidden>
            {year}
          </option>
        )}
        {years.map((option) => (
          <option key={option} value={option}>
            {option}
          </option>
        ))}
      </select>
    </span>
  );
}
