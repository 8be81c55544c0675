import { CircleCheck, CircleX } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';

/** Tells the user how it went with an app. Shows nothing without a text. */
export function showOutcome(title: string, isSuccess: boolean): void {
  const accessory = <UIIcon src={isSuccess ? CircleCheck : CircleX} />;
  // Whoever is still in their browser has to find out why nothing is connected.
  const timeoutMs = isSuccess || document.hasFocus() ? undefined : 0;
  // The user may have moved on while the app answered.
  showSnackbar({ title, accessory, timeoutMs, takesFocus: false });
}
