import type { ReactNode } from 'react';
import { useMediaQuery } from '#ui/design/breakpoints/media-queries.ts';
import { IconButton } from '#ui/design/button/icon-button.tsx';
import { Info } from '#ui/design/icons/component-glyphs.ts';
import { UIIcon } from '#ui/design/icons/ui-icon.tsx';
import { Tooltip } from '#ui/design/tooltip/tooltip.tsx';
import * as styles from './pickers.css.ts';

/** The name of a group, with more about it on the sign. */
export function GroupLabel({ about, children }: { about: string; children: ReactNode }) {
  const { tooltipPlacement } = useSubmenuPlacement();
  return (
    <span className={styles.label}>
      {children}
      <Tooltip title={about} placement={tooltipPlacement}>
        <IconButton variant="transparent" size="small" aria-label={about}>
          <UIIcon src={Info} width={14} height={14} />
        </IconButton>
      </Tooltip>
    </span>
  );
}

/** In a narrow window there is no room beside a menu. */
export function useSubmenuPlacement() {
  const isNarrow = useMediaQuery('(max-width: 700px)');
  return isNarrow
    ? ({ placement: 'top-start', tooltipPlacement: 'top' } as const)
    : ({ placement: 'right-start', tooltipPlacement: 'right' } as const);
}
