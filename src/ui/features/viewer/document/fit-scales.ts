import type { DocMetadata } from '../queries/document-data.ts';
import type { PreviewTypeSettings } from '../state/feature-config.ts';
import { PreviewType } from '../state/preview-type.ts';

/** Pixels. */
export const pageSidebarWidth = 132;
export const pageMargin = 24;
const narrowestWithSidebar = 720;

/** Larger than that, pages aren't shown without being asked. */
export const maxDefaultScale = 1.5;

export function isWideEnoughForPageSidebar(width: number, type: PreviewType): boolean {
  const hasPages = type === PreviewType.SsrDoc || type === PreviewType.CloudDoc;
  return hasPages && width >= narrowestWithSidebar;
}

export interface Room {
  /** Pixels, without the sidebar. */
  width: number;
  height: number;
  settings: PreviewTypeSettings | undefined;
  /** Slides are looked at one by one: a part of one is of no use, and the wheel changes them. */
  isPresentation: boolean;
}

/** At which scales pages fit. The one that needs most room decides for all. */
export function fitScales(dimensions: DocMetadata['dimensions'], room: Room) {
  const { settings = {}, isPresentation } = room;
  const { scaleToFit, maxWidth } = settings;
  const free = Math.max(0, room.width - 2 * pageMargin);
  const width = maxWidth ? Math.min(free, maxWidth) : free;
  const height = Math.max(0, room.height - 2 * pageMargin);
  const least = (scales: readonly number[]) => (scales.length > 0 ? Math.min(...scales) : 1);
  const fitWidth = least(dimensions.map(([page]) => width / page));
  if (!isPresentation && scaleToFit !== 'width_and_height') {
    return { fit: Math.min(fitWidth, maxDefaultScale), fitWidth };
  }
  return { fit: least([fitWidth, ...dimensions.map(([, page]) => height / page)]), fitWidth };
}
