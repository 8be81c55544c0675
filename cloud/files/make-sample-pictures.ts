/*
 * Draws its pictures on canvases and writes them in several formats, among them extreme sizes, a
 * file that breaks off and an SVG with a script. One evening scene serves for most of them, still
 * or as frames of a film. The two motion photos are a JPEG with such a film appended, which is the
 * layout that findFilm looks for.
 */
import { execFileSync } from 'node:child_process';
import { readFileSync, rmSync } from 'node:fs';
import { mkdir, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';

/**
 * Writes the samples of pictures into `samples`, where they are committed. Films need `ffmpeg`:
 *
 *     node cloud/files/make-sample-pictures.ts
 */
const folder = join(import.meta.dirname, 'samples', 'Pictures');
await mkdir(folder, { recursive: true });
const write = (name: string, content: string | Uint8Array) =>
  writeFile(join(folder, name), content);

function draw(width: number, height: number, paint: (context: SKRSContext2D) => void) {
  const canvas = createCanvas(width, height);
  paint(canvas.getContext('2d'));
  return canvas;
}

/** A chart of the sea floor, with a depth in each square that can only be read from near. */
const chart = draw(6000, 4000, (context) => {
  const colours = ['#0f4c63', '#1c6a83', '#3d8ba1', '#72b1c1', '#b4d8de'];
  context.font = '16px "DejaVu Sans"';
  context.textAlign = 'center';
  for (let x = 0; x < 6000; x += 80) {
    for (let y = 0; y < 4000; y += 80) {
      // Lies between 2 and 46, so the tens choose among the five colours. At the top left corner
      // it is 24 + 0 + 0: the third colour, with "24.0" in white.
      const depth = 24 + 14 * Math.sin(x / 900) * Math.cos(y / 700) + 8 * Math.sin((x + y) / 1300);
      context.fillStyle = colours[Math.min(4, Math.floor(depth / 10))] ?? '#0f4c63';
      context.fillRect(x, y, 80, 80);
      context.fillStyle = depth > 30 ? '#103c4d' : '#ffffff';
      context.fillText(depth.toFixed(1), x + 40, y + 46);
    }
  }
  drawBuoy(context, 3000, 2000, 5);
});

/**
 * Drawn around its own origin at size 1 and then moved and scaled; save and restore keep that from
 * the caller's later drawing. The arcs end at 7 because that is more than a full turn of about
 * 6.28.
 */
function drawBuoy(context: SKRSContext2D, x: number, y: number, size: number): void {
  context.save();
  context.translate(x, y);
  context.scale(size, size);
  context.fillStyle = '#f0b01e';
  context.beginPath();
  context.ellipse(0, 40, 70, 26, 0, 0, 7);
  context.fill();
  context.fillRect(-26, -40, 52, 80);
  context.fillStyle = '#103c4d';
  context.fillRect(-3, -110, 6, 70);
  context.beginPath();
  context.arc(0, -112, 10, 0, 7);
  context.fill();
  context.restore();
}

const evening = (width: number, height: number) =>
  draw(width, height, (context) => paintEvening(context, width, height));

function paintEvening(context: SKRSContext2D, width: number, height: number, frame = 0): void {
  const sky = context.createLinearGradient(0, 0, 0, height);
  // The two stops at 0.55 and 0.56 lie so close that they make a sharp horizon, on which the buoy
  // then sits.
  sky.addColorStop(0, '#27435c');
  sky.addColorStop(0.55, '#f2b27a');
  sky.addColorStop(0.56, '#3f6b80');
  sky.addColorStop(1, '#102f3d');
  context.fillStyle = sky;
  context.fillRect(0, 0, width, height);
  const [x, y] = [width / 2, height * 0.55];
  // Frame 0 neither lifts nor tilts the buoy. It rises and falls once in 20 frames and tilts both
  // ways once in 40, so a film of 40 frames can repeat without a jump. The move and turn are not
  // undone, so each frame needs a new canvas.
  context.translate(x, y + Math.sin((frame * Math.PI) / 10) * height * 0.02);
  context.rotate(Math.sin((frame * Math.PI) / 20) * 0.15);
  drawBuoy(context, 0, 0, Math.min(width, height) / 400);
}

await write('Chart of the harbour.webp', await chart.encode('webp', 60));
await write('Mast, very tall.png', await evening(500, 5000).encode('png'));
await write('Icon.png', await evening(32, 32).encode('png'));
// Nothing here reads the size of this form, so that clients have to.
await write('Pier in the evening.avif', await evening(2400, 1600).encode('avif', { quality: 60 }));
/**
 * Its first 60 bytes hold the signature and the whole header chunk, 33 bytes together, and hardly
 * anything after them.
 */
const whole = await evening(1200, 800).encode('png');
// All that has come is how large it would be.
await write('Photo that breaks off.png', whole.subarray(0, 60));
// The text shows whether a viewer has let the script run.
await write(
  'Sign with a script.svg',
  `<svg xmlns="http://www.w3.org/2000/svg" width="480" height="320" viewBox="0 0 480 320">
<title>Sign</title>
<rect width="480" height="320" fill="#f0b01e"/>
<text id="state" x="240" y="170" text-anchor="middle" font-family="sans-serif" font-size="28" fill="#103c4d">No script has run</text>
<script>document.getElementById('state').textContent = 'A script has run'; parent.document.title = 'Taken over';</script>
</svg>
`,
);

/** Two seconds in which the buoy rocks, drawn frame by frame. */
function makeFilm(options: readonly string[]): Buffer {
  const [width, height, frames] = [640, 426, 40];
  // Raw RGBA without any header, 640 * 426 * 4 bytes a frame, so size, pixel format and rate must
  // be told to ffmpeg. At 20 frames a second, 40 make the two seconds.
  const pixels = Array.from({ length: frames }, (_, frame) => {
    const image = draw(width, height, (context) => paintEvening(context, width, height, frame));
    return image.data();
  });
  // The process id keeps runs at the same time from writing to one file.
  const path = join(tmpdir(), `vesk-film-${process.pid}.mp4`);
  const input = `-f rawvideo -pix_fmt rgba -s ${width}x${height} -r 20 -i -`.split(' ');
  const output = '-c:v libx264 -crf 30 -pix_fmt yuv420p -an -y'.split(' ');
  // The added options stand after the input and right before the path, so they apply to the
  // output. If ffmpeg fails, this throws and no sample is written from it.
  execFileSync('ffmpeg', ['-v', 'error', ...input, ...output, ...options, path], {
    input: Buffer.concat(pixels),
  });
  const film = readFileSync(path);
  rmSync(path);
  return film;
}

/**
 * Three times the film's 640 by 426, so photo and film have the same shape.
 */
const photo = await evening(1920, 1278).encode('jpeg', 85);
/**
 * Without use_metadata_tags the MP4 writer would drop a key it does not know.
 */
const liveKey = [
  '-movflags',
  'use_metadata_tags',
  '-metadata',
  'com.apple.quicktime.live-photo.auto=1',
];
await write('Buoy in the waves, motion.jpg', Buffer.concat([photo, makeFilm([])]));
await write('Buoy in the waves, live.jpg', Buffer.concat([photo, makeFilm(liveKey)]));
