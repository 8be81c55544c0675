/*
 * Paints a card's strip in layers: the stack's colour as background, the banner over it if there
 * is one, and the children on top. The colour is set even under a picture, so it shows while the
 * picture loads and after it fails.
 */
import { type ReactNode, useState } from 'react';
import type { Stack } from '#api/records/stack.ts';
import { stackBannerUrl } from '#stack-model/stack.ts';
import { inlineVars } from '#ui/design/tokens/map-style-props.ts';
import { stackColorTheme } from '#ui/features/stacks/entry.ts';
import * as styles from './stack-grid-card.css.ts';

/** The upper edge of a card: the stack's picture, or its colour, also where the picture can't be loaded. */
export function StackCover({ stack, children }: { stack: Stack; children: ReactNode }) {
  // Holds the address and not a flag: a stack that gets another banner has its new picture tried
  // at once.
  const [failedUrl, setFailedUrl] = useState<string>();
  const { color_index, custom_color } = stack.stack_data ?? {};
  const surface = stackColorTheme(color_index, custom_color).subtle.colors?.['Primary Surface'];
  const bannerUrl = stackBannerUrl(stack);
  return (
    <div
      className={styles.strip}
      style={inlineVars({ [styles.band]: `light-dark(${surface?.bright}, ${surface?.dark})` })}
    >
      {bannerUrl && bannerUrl !== failedUrl && (
        <img
          src={bannerUrl}
          alt=""
          loading="lazy"
          className={styles.picture}
          onError={() => setFailedUrl(bannerUrl)}
        />
      )}
      <span className={styles.sign}>{children}</span>
    </div>
  );
}
