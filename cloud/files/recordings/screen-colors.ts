import type { ProbedRecording } from './run-ffmpeg.ts';

/** How films of phones write more light than usual screens have. */
const widerRanges = /^(arib-std-b67|smpte2084)$/;
const [pixelsOfTelevision, usual, old] = [720, 'bt709', 'bt601'];

/**
 * A filter that gives a film the colours of usual screens. Unless it is told, `ffmpeg` keeps the numbers, which mean
 * other colours in a film than in a picture, and pale ones where there is more light.
 *
 * @param target what reads the numbers
 */
export function toScreenColors({ streams = [] }: ProbedRecording, target: 'film' | 'picture') {
  const stream = streams.find(({ codec_type }) => codec_type === 'video');
  const { color_space = 'unknown', color_transfer = '', height = 0 } = stream ?? {};
  const light = widerRanges.test(color_transfer)
    ? 'zscale=t=linear:npl=203,format=gbrpf32le,zscale=p=bt709,tonemap=mobius:desat=0,zscale=t=bt709:m=bt709:r=tv,format=yuv420p,'
    : '';
  // Players guess like this.
  const guessed = height < pixelsOfTelevision ? old : usual;
  const source = light ? usual : color_space === 'unknown' ? guessed : 'auto';
  const written =
    target === 'film'
      ? `out_color_matrix=${usual}:out_range=tv,format=yuv420p`
      : `out_color_matrix=${old}:out_range=pc,format=yuvj420p`;
  return `${light}scale=in_color_matrix=${source}:${written}`;
}
