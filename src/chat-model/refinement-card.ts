/** A question of the assistant that makes a request more precise. */
export interface RefinementCard {
  /** What it is about; the answer names it. */
  dimension: string;
  display_type?: string;
  /** Lower ones come first. */
  priority?: number;
  action_type?: string;
  /** The question. */
  message: string;
  /** "multi_select" for several answers. */
  options_type?: string;
  options: { label: string; value: string; selected?: boolean }[];
}

export interface RefinementAnswer {
  dimension: string;
  selectedValue: string;
  selectedLabel?: string;
  question?: string;
}
