import type { ComponentType } from 'react';

/** The user's day beside the start page. The page has one column while there is none. */
export const loadCalendarModule: (() => Promise<ComponentType>) | undefined = undefined;
