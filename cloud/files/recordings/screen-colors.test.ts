/*
 * Makes one-second films of a single colour with `ffmpeg`, marks them in three ways and checks
 * that a still taken from each has that colour again. What `runFfprobe` reads of the film decides
 * the filter of `toScreenColors`, which `runFfmpeg` then applies, so the three are tested as one
 * chain.
 */
import { execFileSync } from 'node:child_process';
import { createCanvas, loadImage } from '@napi-rs/canvas';
import { expect, it } from 'vitest';
import { runFfmpeg, runFfprobe } from './run-ffmpeg.ts';
import { toScreenColors } from './screen-colors.ts';

const usual = 'color_primaries=bt709:color_trc=bt709:colorspace=bt709:range=tv';
const lighter =
  'zscale=t=linear:npl=203,format=gbrpf32le,zscale=p=bt2020:t=smpte2084:m=bt2020nc:r=tv:npl=203';

// At a height of 720 `toScreenColors` takes an unmarked film for bt709, the matrix these films are
// written with.
it.each([
  ['a television', '64x720', `setparams=${usual}`],
  ['a television, unmarked', '64x720', 'null'],
  ['a phone with more light', '64x720', `setparams=${usual},${lighter},format=yuv420p10le`],
])('a picture has the colours of its film, from %s', async (_, size, marks) => {
  // 0xC83C3C is red 200, green 60 and blue 60.
  const source = `-v error -f lavfi -i color=c=0xC83C3C:s=${size}:r=5:d=1`;
  const filter = `scale=out_color_matrix=bt709,format=yuv444p,${marks}`;
  const make = `${source} -vf ${filter} -c:v libx264 -f matroska -`;
  const film = new Uint8Array(execFileSync('ffmpeg', make.split(' ')));
  const colors = toScreenColors(await runFfprobe(film, 'film.mkv'), 'picture');
  const output = ['-frames:v', '1', '-vf', colors];
  const picture = await runFfmpeg(film, { name: 'film.mkv', ending: 'jpg', input: [], output });
  const canvas = createCanvas(64, 64);
  canvas.getContext('2d').drawImage(await loadImage(Buffer.from(picture)), 0, 0);
  const [red = 0, green = 0, blue = 0] = canvas.getContext('2d').getImageData(9, 9, 1, 1).data;
  // Without its marks green would be 44, and all of them gray in the last one.
  for (const [seen, meant] of [
    [red, 200],
    [green, 60],
    [blue, 60],
  ] as const) {
    // A green of 44 would be off by 16, so this limit still catches ignored marks.
    expect(Math.abs(seen - meant)).toBeLessThan(14);
  }
});
