/*
 * Shows one logged event as a row that opens to its details. The error is split from the other
 * properties before anything is drawn: a truthy error colours the row and adds the warning icon,
 * but its fields are listed only if it is a record. Whether the row is open is the item's own
 * state, so it is lost when the item leaves the list. Copying takes the whole event, error
 * included.
 */
import { useState } from 'react';
import { useUiLocale } from '#i18n/use-translation.ts';
import { isRecord } from '#mesh/is-record.ts';
import { getp } from '#mesh/services.ts';
import type { LocalQepEvent } from '#services/product-logging/contract.ts';
import { StylelessButton } from '#ui/design/button/styleless-button.tsx';
import { Copy, Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Text } from '#ui/design/text/text.tsx';
import { JsonText } from '../json-text.tsx';
import { PanelButton } from './debug-panel.tsx';
import * as styles from './panels.css.ts';

/** One event, with all that it says when it is opened. */
export function EventLogItem({ event }: { event: LocalQepEvent }) {
  const locale = useUiLocale();
  const [isOpen, setIsOpen] = useState(false);
  // An event without properties is read as an empty object, which leaves the error undefined and
  // the details empty.
  const { error, ...properties } = event.properties ?? {};
  // Only exposures show a feature beside their name. The value could be of another type, so it is
  // checked to be a string before it is drawn.
  const feature = event.action === 'exposure' ? properties.feature : undefined;
  return (
    <article>
      <div className={styles.eventRow} data-tone={error ? 'alert' : undefined}>
        <StylelessButton
          className={styles.grow}
          aria-expanded={isOpen}
          onClick={() => setIsOpen(!isOpen)}
        >
          {Boolean(error) && <UIIcon src={Warning} size="small" aria-label="Error" />}
          <Text color="inherit">
            {event.action} · {event.object}
          </Text>{' '}
          {typeof feature === 'string' && (
            <Text size="small" color="subtle">
              {feature}
            </Text>
          )}
        </StylelessButton>
        <Text size="small" color="subtle">
          {new Date(event.time).toLocaleTimeString(locale)}
        </Text>
        <PanelButton
          name="Copy"
          icon={Copy}
          onClick={() =>
            void getp('product-logging').copyToClipboard(JSON.stringify(event, undefined, 2))
          }
        />
      </div>
      {isOpen && (
        <div className={styles.nested}>
          {isRecord(error) && (
            <Text color="error" size="small" role="alert">
              Event not logged due to error
              {Object.entries(error).map(([key, value]) => (
                <div key={key}>
                  {key}: {typeof value === 'string' ? value : JSON.stringify(value)}
                </div>
              ))}
            </Text>
          )}
          <JsonText value={properties} />
        </div>
      )}
    </article>
  );
}
