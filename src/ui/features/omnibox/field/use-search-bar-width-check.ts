import { type RefObject, useLayoutEffect } from 'react';
import { getEnvironmentContext, isEmbeddedDesktopExperience } from '#runtime/environment.ts';
import { reportLogOnlyError } from '#runtime/errors/report.ts';
import { tagged } from '#runtime/logging/logger.ts';
import type { OmniboxSurface } from '../surface.ts';

/** Pixels. Below that the text and what stands beside it get in each other's way. */
const leastWidth = 700;

const log = tagged('Omnibox');
const message = 'Search bar width in WQX is too narrow';

/** Another application decides how wide its page is: we learn when that is too little. */
export function useSearchBarWidthCheck(
  barRef: RefObject<HTMLElement | null>,
  { isLauncher }: Pick<OmniboxSurface, 'isLauncher'>,
): void {
  useLayoutEffect(() => {
    const actualWidth = barRef.current?.offsetWidth;
    if (!isEmbeddedDesktopExperience() || !actualWidth || actualWidth >= leastWidth) return;
    const { surface, veskExperience } = getEnvironmentContext() ?? {};
    const tags = { component: 'Omnibox', surface, veskExperience, isLauncher };
    const windowWidth = window.innerWidth;
    log.warnRemoteNoPii(message, { actualWidth, windowWidth, isNarrow: true, ...tags });
    reportLogOnlyError(new Error(message), message, { feature: 'omnibox' });
  }, [barRef, isLauncher]);
}
