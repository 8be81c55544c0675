import { designTokens } from '../tokens/design-tokens.ts';

/** Pixels. */
export const thumbSize = 12;

export interface SliderRange {
  min: number;
  max: number;
}

/** Where the thumb stands, in pixels from the start of a track of that width. */
export function thumbPosition(value: number, range: SliderRange, trackWidth: number): number {
  return shareOf(value, range) * (trackWidth - thumbSize) + thumbSize / 2;
}

/** The corners of the track that the thumb has left free at either end. */
export function trackRounding(
  value: number,
  { min, max }: SliderRange,
  isRightToLeft: boolean,
): string | undefined {
  if (value !== min && value !== max) return undefined;
  const isAtRight = (value === max) !== isRightToLeft;
  return isAtRight ? '0px 20px 20px 0px' : '20px 0px 0px 20px';
}

/** The track, filled between the origin and the value. */
export function sliderTrackBackground(
  value: number,
  origin: number,
  range: SliderRange,
  isRightToLeft: boolean,
): string {
  const ends = [shareOf(value, range) * 100, shareOf(origin, range) * 100];
  const [start, end] = [Math.min(...ends), Math.max(...ends)];
  const { 'Border Base': rest, 'Secondary Base': fill } = designTokens.Color;
  const angle = isRightToLeft ? 270 : 90;
  return `linear-gradient(${angle}deg, ${rest} ${start}%, ${fill} ${start}%, ${fill} ${end}%, ${rest} ${end}%)`;
}

/** From 0 to 1. A range of a single value has it at the start. */
function shareOf(value: number, { min, max }: SliderRange): number {
  return max === min ? 0 : (value - min) / (max - min);
}
