/** A frame of a film, which stands on a sheet with others. */
export interface ScrubberThumbEntry {
  /** Seconds from the start of the film. */
  startTime: number;
  endTime: number;
  /** Address of the sheet with the pictures. */
  url: string;
  /** The picture's place on the sheet, in pixels; absent when it has the sheet to itself. */
  crop?: ScrubberCrop;
}

export interface ScrubberCrop {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** Reads a list of frames in WebVTT. What is no frame, such as notes and names, is passed over. */
export function parseScrubberVtt(text: string): ScrubberThumbEntry[] {
  const lines = text.split('\n').map((line) => line.trim());
  return lines.flatMap((line, index) => {
    if (!line.includes('-->')) return [];
    const payload = lines.slice(index + 1).find((next) => next !== '');
    if (!payload || payload.includes('-->')) return [];
    const [start = '', end = ''] = line.split('-->').map((time) => time.trim());
    const [url = '', fragment = ''] = payload.split(/#(?=xywh=)/i);
    const [x, y, width, height] = fragment.slice('xywh='.length).split(',').map(Number);
    const crop = width && height && { x: x || 0, y: y || 0, width, height };
    return [{ startTime: toSeconds(start), endTime: toSeconds(end), url, ...(crop && { crop }) }];
  });
}

/** "01:02:03.500", or without hours. What follows after a blank is about the place on the screen. */
function toSeconds(timestamp: string): number {
  const [time = ''] = timestamp.split(/\s/);
  return time.split(':').reduce((seconds, part) => seconds * 60 + Number(part), 0) || 0;
}
