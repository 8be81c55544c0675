import type { AriaAttributes, ReactNode, SyntheticEvent } from 'react';
import type { FieldSize } from '../text-field/field-size.ts';

/** The change of a native element, or the click or key that chose a row. */
export type ChoiceEvent = SyntheticEvent<Element>;

/** What both forms of a select take as it is. */
export interface SharedSelectProps
  extends Pick<AriaAttributes, 'aria-label' | 'aria-labelledby' | 'aria-describedby'> {
  /** Of the trigger. The ids of the list and its options begin with it. */
  id: string;
  /** Under which a form submits the value. */
  name?: string | undefined;
  placeholder?: string | undefined;
  disabled?: boolean | undefined;
  required?: boolean | undefined;
  'data-testid'?: string | undefined;
}

/** What the select hands to the form in which it is drawn. */
export interface SelectFormProps extends SharedSelectProps {
  size: FieldSize;
  isInvalid: boolean;
  rootClassName: string;
  onChoice: (value: string, event: ChoiceEvent) => void;
  children: ReactNode;
}
