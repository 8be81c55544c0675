/*
 * Shows a popover in which a colour is chosen on a square of saturation and brightness, on a strip
 * of hues, or by typing digits. Two states run side by side: the numeric colour that places the
 * markers, and the text in the field. Moving a marker rewrites both, while typing changes the
 * colour only once the text is valid. Saving hands over the text.
 */
import { type RefObject, useEffect, useId, useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { isValidHexColor } from '#stack-model/stack.ts';
import { Button } from '#ui/design/button/button.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { showSnackbar } from '#ui/design/snackbar/show-snackbar.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { ColorArea } from './color-area.tsx';
import * as styles from './color-picker.css.ts';
import { type ColorValue, formatHexColor, parseHexColor } from './color-value.ts';

/**
 * Must be a valid colour, because `Picker` falls back on it without a further check.
 */
const firstColor = '#003a97';

export interface StackColorPickerProps {
  open: boolean;
  /** The picker opens below this element. */
  anchorRef: RefObject<Element | null>;
  /**
   * Called by the cancel button and when the popover closes itself, such as after a click outside.
   * Saving doesn't call it, so whoever passes `onSave` decides whether the picker closes.
   */
  onClose: () => void;
  /** Gets the colour as "#" and three or six digits. */
  onSave: (color: string) => void;
  isPortaled?: boolean;
  color?: string | undefined;
}

/** Chooses any colour. */
export function StackColorPicker(props: StackColorPickerProps) {
  const { open, anchorRef, onClose, isPortaled = true, color = firstColor } = props;
  const { t } = useTranslation();
  // Closing unmounts `Picker`, so each opening starts from the `color` of that moment and drops
  // what wasn't saved. The hook above has to run before this return.
  if (!open) return null;
  return (
    <Popover
      open
      onToggle={(isOpen) => !isOpen && onClose()}
      anchorEl={anchorRef.current}
      placement="bottom"
      offsetDistance={8}
      spacing="large"
      isPortaled={isPortaled}
      closeOnOutsideClick
      withMotion={popoverMotion}
    >
      <Popover.Overlay>
        <Popover.Content aria-label={t('custom_stack_color')}>
          <Picker {...props} color={color} />
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
StackColorPicker.displayName = 'StackColorPicker';

function Picker({ color, onClose, onSave }: StackColorPickerProps & { color: string }) {
  const { t } = useTranslation();
  const inputId = useId();
  // A `color` that can't be parsed still shows in the field as it is, while the markers start at
  // `firstColor`.
  const [value, setValue] = useState(
    () => parseHexColor(color) ?? (parseHexColor(firstColor) as ColorValue),
  );
  const [text, setText] = useState(color);
  // The frame that is waiting, if there is one. Cancelling 0 or a frame that has already run does
  // nothing.
  const frame = useRef(0);
  // Closing the picker in the middle of a drag must not leave a frame that sets state afterwards.
  useEffect(() => () => cancelAnimationFrame(frame.current), []);

  /** A pointer moves more often than the screen is drawn. */
  const choose = (change: Partial<ColorValue>) => {
    // Only the last move before a drawing counts. That loses nothing in a drag, as each move
    // reports the whole position and not a distance.
    cancelAnimationFrame(frame.current);
    frame.current = requestAnimationFrame(() => {
      // Built on the numbers, not on the text: at saturation 0 the digits are those of a grey and
      // no longer tell the hue, but the hue's marker keeps its place.
      const next = { ...value, ...change };
      setValue(next);
      setText(formatHexColor(next));
    });
  };
  const { hue, saturation, brightness } = value;
  // The colour of the square's top right corner, where saturation and brightness are both 100.
  const pureHue = `hsl(${hue} 100% 50%)`;
  const percent = (share: number) => `${Math.round(share)} %`;

  return (
    <div className={styles.picker}>
      <ColorArea
        aria-label={t('custom_stack_color')}
        aria-valuetext={`${t('stack_color_saturation')} ${percent(saturation)}, ${t('stack_color_brightness')} ${percent(brightness)}`}
        className={styles.square}
        background={`linear-gradient(to top, #000, transparent), linear-gradient(to right, #fff, ${pureHue})`}
        markerColor={formatHexColor(value)}
        x={saturation / 100}
        y={1 - brightness / 100}
        onMove={(x, y) => choose({ saturation: x * 100, brightness: (1 - y) * 100 })}
      />
      <ColorArea
        aria-label={t('stack_color_hue')}
        aria-valuetext={`${Math.round(hue)}°`}
        className={styles.hue}
        background="linear-gradient(to right in hsl longer hue, hsl(0 100% 50%), hsl(360 100% 50%))"
        markerColor={pureHue}
        x={hue / 360}
        onMove={(x) => choose({ hue: x * 360 })}
      />
      <div className={styles.hexRow}>
        <Text tagName="label" htmlFor={inputId} isBold size="small">
          {t('hex')}
        </Text>
        <TextInput.Container size="medium" className={styles.hexField}>
          <TextInput.Input
            id={inputId}
            value={text}
            spellCheck={false}
            onChange={(event) => {
              setText(event.target.value);
              // Digits on the way to a longer colour can count already: typing "#12ab34" passes
              // "#12a", which moves the markers to "#1122aa". At "#12345" they stay where they
              // were.
              const typed = parseHexColor(event.target.value);
              if (typed) setValue(typed);
            }}
          />
        </TextInput.Container>
      </div>
      <div className={styles.buttons}>
        <Button data-testid="color-picker-cancel" size="small" variant="outline" onClick={onClose}>
          {t('cancel')}
        </Button>
        <Button
          data-testid="color-picker-save"
          size="small"
          variant="primary"
          onClick={() => {
            // Checks the text and not `value`, which may still hold the last valid colour while
            // the field shows something unfinished.
            if (isValidHexColor(text)) onSave(text);
            else showSnackbar({ title: t('invalid_hex_color') });
          }}
        >
          {t('save')}
        </Button>
      </div>
    </div>
  );
}
