/*
 * Draws the small signs and round buttons that tell the state of a connection in a row.
 * `RoundButton` is the base for actions, and `ErrorButton` presets it for reconnecting.
 * `ConnectedSign` is a button or a plain `StatusSign`, depending on whether it gets a handler.
 */
import { CircleArrowUp } from 'lucide-react';
import { useTranslation } from '#i18n/use-translation.ts';
import { IconButton, type IconButtonProps } from '#ui/design/button/icon-button.tsx';
import { Check } from '#ui/design/icons/component-glyphs.ts';
import { createGlyph, type Glyph } from '#ui/design/icons/glyph.tsx';
import { Warning } from '#ui/design/icons/glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './rows.css.ts';

export const UpgradeSign = createGlyph(CircleArrowUp);

/** A round button with an icon, named by its tooltip. */
export function RoundButton({
  label,
  sign,
  signLabel,
  variant = 'opacity',
  onClick,
}: {
  /**
   * Serves as both the tooltip and the accessible name, so it should say what pressing does.
   */
  label: string;
  sign: Glyph;
  /** What the icon says beyond the label. */
  signLabel?: string;
  variant?: IconButtonProps['variant'];
  onClick: () => void;
}) {
  return (
    <Tooltip title={label}>
      <IconButton
        variant={variant}
        shape="circular"
        size="small"
        aria-label={label}
        onClick={onClick}
      >
        <UIIcon src={sign} aria-label={signLabel} />
      </IconButton>
    </Tooltip>
  );
}

/**
 * Named by the action, "reconnect", while the error itself is told by the label of the icon.
 */
export function ErrorButton({ onClick }: { onClick: () => void }) {
  const { t } = useTranslation();
  return (
    <RoundButton
      variant="primary"
      label={t('reconnect')}
      sign={Warning}
      signLabel={t('connector_status_error')}
      onClick={onClick}
    />
  );
}

/** Nothing needs to be done. With `onClick` it can be connected again all the same. */
export function ConnectedSign({ onClick }: { onClick?: () => void }) {
  const { t } = useTranslation();
  const label = t('connector_status_connected');
  // Without a handler there must be no button, or the keyboard would stop at something that does
  // nothing.
  if (!onClick) return <StatusSign tone="success" label={label} />;
  // Here the name tells the state and the description tells the action, the reverse of
  // `ErrorButton`.
  return (
    <IconButton
      variant="transparent"
      shape="circular"
      aria-label={label}
      aria-description={t('reconnect')}
      onClick={onClick}
    >
      <span className={styles.sign} data-tone="success">
        <UIIcon src={Check} />
      </span>
    </IconButton>
  );
}

/** A sign that can't be pressed. */
export function StatusSign({ tone, label }: { tone: 'success' | 'alert'; label: string }) {
  // A plain span has no role that a name could belong to; `role="img"` lets assistive technology
  // read the label.
  return (
    <span className={styles.sign} data-tone={tone} role="img" aria-label={label}>
      <UIIcon src={tone === 'success' ? Check : Warning} />
    </span>
  );
}
