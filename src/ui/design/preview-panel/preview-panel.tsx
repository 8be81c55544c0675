import type { ReactNode } from 'react';
import { Text } from '../text/text.tsx';
import * as styles from './preview-panel.css.ts';

export interface PreviewAttribute {
  label: string;
  value: ReactNode;
}

export interface PreviewPanelProps {
  align?: 'top' | 'center';
  textAlign?: 'left' | 'center';
  title?: ReactNode;
  subtitle?: ReactNode;
  /** A picture of the content, above the title. */
  contentPreview?: ReactNode;
  /** Below that picture. */
  previewSubtitle?: ReactNode;
  attributes?: readonly PreviewAttribute[];
  /** The panel stands in a hover card. */
  isTooltip?: boolean;
  /** Shows the sub-title in a hover card too. */
  showSubtitle?: boolean;
}

/** What is known of a thing, beside it or in a hover card. */
export function PreviewPanel({
  align = 'top',
  textAlign = 'left',
  title,
  subtitle: givenSubtitle,
  contentPreview,
  previewSubtitle,
  attributes,
  isTooltip = false,
  showSubtitle = false,
}: PreviewPanelProps) {
  const subtitle = showSubtitle || !isTooltip ? givenSubtitle : undefined;
  const reachesTop = Boolean(contentPreview) && (align === 'center' || isTooltip);
  return (
    <div className={styles.panel({ align, hasTopPadding: !reachesTop })}>
      {contentPreview && (
        <div className={styles.contentPreview({ isTooltip })}>
          {contentPreview}
          {previewSubtitle && (
            <Text variant="label" size="small" color="subtle">
              {previewSubtitle}
            </Text>
          )}
        </div>
      )}
      {(title || subtitle) && (
        <div className={styles.titles({ textAlign, isTooltip })}>
          {title && <Text size="large">{title}</Text>}
          {typeof subtitle === 'string' ? <Text color="subtle">{subtitle}</Text> : subtitle}
        </div>
      )}
      {attributes && (
        <dl className={styles.attributes({ isTooltip })}>
          {attributes.map(({ label, value }, position) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two may have the same label
            <div key={position} className={styles.attribute({ isTooltip })}>
              <Text tagName="dt" variant="label" color="subtle">
                {label}
              </Text>
              <dd className={styles.value}>{value}</dd>
            </div>
          ))}
        </dl>
      )}
    </div>
  );
}
PreviewPanel.displayName = 'PreviewPanel';
