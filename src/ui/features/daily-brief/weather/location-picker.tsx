/*
 * Shows the present place as a button that opens a popover with the city search. The search is
 * loaded only when needed, and its choice comes back here as plain text. That text is matched with
 * the known cities before it goes to the parent, which owns the location; this component keeps
 * only whether the popover is open.
 */
import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronDown } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { latePart } from '#ui/page/late-part.tsx';
import { findWeatherCity } from './cities.ts';
import * as styles from './weather.css.ts';

export interface LocationPickerProps {
  /** The name of the place as the user knows it. Empty while there is none. */
  location: string;
  /** With the name to show, where it is known better than what was typed. */
  onChange: (location: string, displayName?: string) => void;
}

/**
 * Loading starts when the pointer enters the button or the focus reaches it, so the part may be
 * there by the time of the click.
 */
const CitySearch = latePart(async () => (await import('./city-search.tsx')).CitySearch);

/** The place whose weather is shown, and how to choose another. */
export function LocationPicker({ location, onChange }: LocationPickerProps) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const buttonRef = useRef<HTMLButtonElement>(null);
  const label = t('daily_summary_weather_location_label');
  // "paris" is known and gives "Paris, FR" for both arguments. "Springfield" isn't in the list:
  // it's passed on as typed, and the display name stays undefined.
  const choose = (text: string) => {
    const city = findWeatherCity(text);
    onChange(city?.displayName ?? text, city?.displayName);
    setIsOpen(false);
    // The focus was in the search field, which goes away with the popover. Waiting for a frame
    // lets the closing render first; without this step keyboard users would lose their place.
    requestAnimationFrame(() => buttonRef.current?.focus());
  };
  return (
    <Popover
      open={isOpen}
      onToggle={setIsOpen}
      placement="bottom-end"
      spacing="small"
      withMotion={popoverMotion}
      hasScrollLock={false}
      closeOnOutsideClick
    >
      <Popover.Trigger asChild>
        <StylelessButton
          ref={buttonRef}
          className={styles.placeButton}
          onPointerEnter={CitySearch.prepare}
          onFocus={CitySearch.prepare}
          aria-label={
            location ? t('daily_summary_weather_change_location_from', { location }) : label
          }
        >
          <span className={styles.place}>
            {location || t('daily_summary_weather_location_placeholder')}
          </span>
          <UIIcon src={ChevronDown} width={12} height={12} />
        </StylelessButton>
      </Popover.Trigger>
      <Popover.Overlay>
        <Popover.Content aria-label={label} className={styles.picker}>
          <CitySearch location={location} onChoose={choose} />
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
