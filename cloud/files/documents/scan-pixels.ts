import utif, { type Page } from 'utif2';

/** How pictures mix their colours, in the numbers of TIFF files. */
const [gray, light, ink, eye] = [1, 2, 5, 8];
const colorCounts: Readonly<Record<number, number>> = { [gray]: 1, [light]: 3, [ink]: 4, [eye]: 3 };

/** What lies behind the colours of a pixel, in the numbers of TIFF files. */
const [someOther, mixedOpacity] = [0, 1];

/** Four bytes for each pixel of a page: red, green, blue and opacity. */
export function readPixels(file: Uint8Array, page: Page): Uint8ClampedArray<ArrayBuffer> {
  const model = page.t262?.[0] ?? light;
  const depth = page.t258?.[0] ?? 1;
  const count = page.t277?.[0] ?? 1;
  const colors = colorCounts[model] ?? 0;
  const isApart = page.t284?.[0] === 2 && count > 1;
  // The library reads all others well, which scanners and fax machines write.
  if ((depth !== 8 && depth !== 16) || colors === 0 || count < colors) {
    utif.decodeImage(file, page);
    return new Uint8ClampedArray(utif.toRGBA8(page).buffer);
  }

  const planes = isApart ? takeApart(page, count) : [page];
  for (const plane of planes) utif.decodeImage(file, plane);
  const { width, height } = planes[0] ?? page;
  // Of two bytes, the second counts.
  const bytes = depth / 8;
  const step = bytes * (isApart ? 1 : count);
  const channels = Array.from({ length: Math.min(count, colors + 1) }, (_, channel) => ({
    data: planes[isApart ? channel : 0]?.data ?? new Uint8Array(),
    start: bytes - 1 + (isApart ? 0 : channel * bytes),
  }));
  const pixels = new Uint8ClampedArray(width * height * 4);
  const extra = page.t338?.[0];
  const read = (channel: number, pixel: number) => {
    const { data, start } = channels[channel] ?? { data: [], start: 0 };
    return data[start + pixel * step] ?? 0;
  };
  for (let pixel = 0; pixel < width * height; pixel += 1) {
    // Programs keep selections there, too, which hide nothing.
    const opacity = count > colors && extra !== someOther ? read(colors, pixel) : 255;
    const strength = extra === mixedOpacity && opacity > 0 ? 255 / opacity : 1;
    const paper = model === ink ? 1 - read(3, pixel) / 255 : 1;
    for (let color = 0; color < 3; color += 1) {
      const value = read(model === gray ? 0 : color, pixel) * strength;
      pixels[pixel * 4 + color] = model === ink ? (255 - value) * paper : value;
    }
    if (model === eye)
      pixels.set(fromEye(read(0, pixel), read(1, pixel), read(2, pixel)), pixel * 4);
    pixels[pixel * 4 + 3] = opacity;
  }
  return pixels;
}

/** From lightness and two contrasts, green to red and blue to yellow, as the eye sees them and photographers edit. */
function fromEye(lightness: number, redness: number, yellowness: number): number[] {
  const signed = (value: number) => (value > 127 ? value - 256 : value);
  const middle = ((lightness / 255) * 100 + 16) / 116;
  const toLinear = (value: number) =>
    value > 6 / 29 ? value ** 3 : 3 * (6 / 29) ** 2 * (value - 4 / 29);
  const x = 0.9642 * toLinear(middle + signed(redness) / 500);
  const y = toLinear(middle);
  const z = 0.8249 * toLinear(middle - signed(yellowness) / 200);
  return [
    3.1339 * x - 1.6169 * y - 0.4906 * z,
    -0.9788 * x + 1.9161 * y + 0.0335 * z,
    0.0719 * x - 0.229 * y + 1.4052 * z,
  ].map((value) =>
    value <= 0.0031308 ? 255 * 12.92 * value : 255 * (1.055 * value ** (1 / 2.4) - 0.055),
  );
}

/** Some programs write first all of the red, then all of the green: each is a gray picture of its own. */
function takeApart(page: Page, count: number): Page[] {
  return Array.from({ length: count }, (_, index) => {
    const own = (field: ArrayLike<number> | undefined) => {
      const all = Array.from(field ?? []);
      const size = all.length / count;
      return field && all.slice(index * size, (index + 1) * size);
    };
    return {
      ...page,
      t258: [page.t258?.[0] ?? 8],
      t277: [1],
      t284: [1],
      t273: own(page.t273),
      t279: own(page.t279),
      t324: own(page.t324),
      t325: own(page.t325),
    };
  });
}
