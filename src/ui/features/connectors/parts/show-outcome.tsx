import { CircleCheck, CircleX } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

/** Tells the user how it went with an app. Shows nothing without a text. */
export function showOutcome(title: string, isSuccess: boolean): void {
  // The user has moved on while the app answered.
  const accessory = <UIIcon src={isSuccess ? CircleCheck : CircleX} />;
  showSnackbar({ title, accessory, takesFocus: false });
}
