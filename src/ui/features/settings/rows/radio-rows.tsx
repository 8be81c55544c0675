import { type KeyboardEvent, type ReactNode, useRef } from 'react';
import { Radio } from '#ui/design/radio/radio.tsx';
import { PressableRow } from './settings-rows.tsx';

export interface RadioRowsProps<Value extends string | number> {
  /** The question, for those who only hear it: the section shows it. */
  'aria-label': string;
  options: readonly RadioRowOption<Value>[];
  value: Value | undefined;
  onChange: (value: Value) => void;
  /** The choice is being carried out. The rows keep the focus and take no other. */
  isBusy?: boolean;
}

export interface RadioRowOption<Value> {
  value: Value;
  label: ReactNode;
  'aria-label'?: string;
}

/**
 * One of several, a row each. The arrow keys only move: on the way to the last choice nobody wants
 * all those before it.
 */
export function RadioRows<Value extends string | number>({
  options,
  value,
  onChange,
  isBusy = false,
  ...others
}: RadioRowsProps<Value>) {
  const groupRef = useRef<HTMLDivElement>(null);
  const tabStop = options.some((option) => option.value === value) ? value : options[0]?.value;

  const move = (event: KeyboardEvent) => {
    const step = steps[event.key];
    if (!step) return;
    const rows = [...(groupRef.current?.querySelectorAll<HTMLElement>('[role="radio"]') ?? [])];
    const index = rows.indexOf(document.activeElement as HTMLElement);
    if (index < 0) return;
    event.preventDefault();
    rows.at((index + step) % rows.length)?.focus();
  };
  return (
    <div {...others} ref={groupRef} role="radiogroup" aria-busy={isBusy} onKeyDown={move}>
      {options.map((option) => {
        const isChosen = option.value === value;
        return (
          <PressableRow
            key={option.value}
            role="radio"
            label={option.label}
            aria-label={option['aria-label']}
            aria-checked={isChosen}
            aria-disabled={isBusy || undefined}
            tabIndex={option.value === tabStop ? 0 : -1}
            onClick={() => {
              if (!isBusy && !isChosen) onChange(option.value);
            }}
            end={<Radio readOnly tabIndex={-1} checked={isChosen} />}
          />
        );
      })}
    </div>
  );
}

const steps: Readonly<Record<string, number>> = {
  ArrowDown: 1,
  ArrowRight: 1,
  ArrowUp: -1,
  ArrowLeft: -1,
};
