/** The length (pixels) at the nearest device pixel, so that a floating surface stays sharp. */
export function roundToDevicePixel(length: number): number {
  const ratio = devicePixelRatio();
  return Math.round(length * ratio) / ratio;
}

function devicePixelRatio(): number {
  const ratio = typeof window === 'undefined' ? undefined : window.devicePixelRatio;
  return typeof ratio === 'number' && ratio > 0 ? ratio : 1;
}
