declare module 'heic-decode' {
  /** Four bytes for each pixel: red, green, blue and opacity. */
  export default function decode(file: {
    buffer: Uint8Array;
  }): Promise<{ width: number; height: number; data: Uint8ClampedArray<ArrayBuffer> }>;
}

declare module 'utif2' {
  /** A page. Fields of the file are lists under "t" and their number; fractions are lists in them. */
  export interface Page {
    width: number;
    height: number;
    /** Once it is unpacked: of values with two bytes, the lower one comes first. */
    data?: Uint8Array;
    [field: `t${number}`]: ArrayLike<number> | undefined;
  }
  const utif: {
    decode(file: Uint8Array): Page[];
    /** Unpacks a page of the file, for `toRGBA8`. */
    decodeImage(file: Uint8Array, page: Page): void;
    toRGBA8(page: Page): Uint8Array<ArrayBuffer>;
  };
  export default utif;
}
