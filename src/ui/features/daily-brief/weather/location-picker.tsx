import { useRef, useState } from 'react';
import { useTranslation } from '#i18n/use-translation.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { ChevronDown, Search } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Popover } from '#ui/design/popover/popover.tsx';
import { popoverMotion } from '#ui/design/popover/popover-motion.ts';
import { TextInput } from '#ui/design/text-field/text-input.tsx';
import { Typeahead } from '#ui/design/typeahead/typeahead.ts';
import { findWeatherCity, searchWeatherCities } from './cities.ts';
import * as styles from './weather.css.ts';

export interface LocationPickerProps {
  /** As the user knows it; empty while there is none. */
  location: string;
  /** With the name to show, where it is known better than what was typed. */
  onChange: (location: string, displayName?: string) => void;
}

/** The place whose weather is shown, and how to choose another. */
export function LocationPicker({ location, onChange }: LocationPickerProps) {
  const { t } = useTranslation();
  const [isOpen, setIsOpen] = useState(false);
  const [words, setWords] = useState('');
  const buttonRef = useRef<HTMLButtonElement>(null);
  const label = t('daily_summary_weather_location_label');
  const choose = (text: string) => {
    const city = findWeatherCity(text);
    onChange(city?.displayName ?? text, city?.displayName);
    setIsOpen(false);
    requestAnimationFrame(() => buttonRef.current?.focus());
  };
  return (
    <Popover
      open={isOpen}
      onToggle={(next) => {
        if (next) setWords('');
        setIsOpen(next);
      }}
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
          <Typeahead.Wrapper
            omitOverlay
            shouldHighlightFirstRow={words.trim() !== ''}
            onSelection={choose}
          >
            {({ getTriggerProps, getContentProps }) => (
              <>
                <TextInput.Container size="small">
                  <TextInput.Accessory position="start">
                    <UIIcon src={Search} size="small" />
                  </TextInput.Accessory>
                  <TextInput.Input
                    autoFocus
                    {...getTriggerProps({
                      'aria-label': label,
                      placeholder: location,
                      value: words,
                      onChange: (event) => setWords(event.currentTarget.value),
                      onKeyDown(event) {
                        if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
                        event.preventDefault();
                        if (words.trim()) choose(words.trim());
                      },
                    })}
                  />
                </TextInput.Container>
                <Popover.Body className={styles.cities}>
                  <Typeahead.Container {...getContentProps({ 'aria-label': label })} open>
                    <Typeahead.Results
                      results={searchWeatherCities(words)}
                      initialResults={10}
                      maxResults={50}
                      showMoreButtonText={t('show_more')}
                      renderRow={({ name, displayName }) => (
                        <Typeahead.Row key={displayName} value={name} withTitle={displayName} />
                      )}
                    />
                  </Typeahead.Container>
                </Popover.Body>
              </>
            )}
          </Typeahead.Wrapper>
        </Popover.Content>
      </Popover.Overlay>
    </Popover>
  );
}
