/*
 * Runs from top to bottom as a script and builds the samples out of timed lines of text. Spoken
 * lines become raw samples, then an AAC file in a temporary folder, which is joined with slides of
 * the same lines into a film. The sheet of small pictures and the streams are derived from the
 * finished film, so it has to be written first. What players must know besides goes into a
 * `facts.json` beside the parts. Each outside command blocks until it ends, so every step finds
 * the files of the one before.
 */
import { execFileSync } from 'node:child_process';
import { mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { mkdtemp } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { generateItems, type SpokenLine } from '../../workspace/generate-items.ts';
import { drawSlides, type SlideSize } from './make-sample-slideshow.ts';
import type { RecordingFacts } from './recording-facts.ts';
import { tileSize } from './tile-size.ts';

/**
 * Writes the recordings of the sample company into `samples`, where they are committed: spoken by
 * `espeak-ng`, over slides, and cut by `ffmpeg`. Those in ".meetings" lie in the folders of their projects.
 *
 *     node cloud/files/recordings/make-sample-recordings.ts
 */
const samples = join(import.meta.dirname, '../samples');
const work = await mkdtemp(join(tmpdir(), 'vesk-recordings-'));

/** Samples a second. */
const rate = 22_050;
/** Pictures a second, of the talk and of all others. */
const [talkFrameRate, frameRate] = [5, 1];
/** A whole picture every four seconds gives players places to begin. */
const videoOptions = (rate: number) =>
  `-c:v libx264 -preset veryfast -tune stillimage -crf 32 -pix_fmt yuv420p -r ${rate} -g ${rate * 4} -sc_threshold 0`.split(
    ' ',
  );
const sound = '-c:a aac -b:a 32k -ac 1'.split(' ');
/**
 * Must equal a title from `generateItems` without its ".mp4"; otherwise no film gets the
 * qualities, the commentary and the French captions.
 */
const talk = 'Tidewatch design critique';

/**
 * A command that fails throws here and ends the script. `-y` replaces files of an earlier run
 * without asking, which would block, as the input is a pipe.
 */
function ffmpeg(args: readonly string[], input?: Uint8Array): void {
  execFileSync('ffmpeg', ['-v', 'error', '-y', ...args], { input, stdio: ['pipe', 'ignore', 2] });
}

/** Each line at its time, as 16-bit samples. */
function speak(lines: readonly SpokenLine[], voice: string): Buffer {
  // Two bytes a sample, filled with zeros, so that gaps between lines are silent. Lines that end
  // at 26 seconds take 26 * 22,050 * 2 = 1,146,600 bytes; no lines give an empty buffer.
  const whole = Buffer.alloc(Math.ceil((lines.at(-1)?.end ?? 0) * rate) * 2);
  for (const { start, end, text } of lines) {
    const wave = execFileSync('espeak-ng', ['-v', voice, '-s', '140', '--stdout', text]);
    // Speech that outlasts its line is cut off, or it would run into the next one. Rounding comes
    // before doubling, so that the cut never splits a sample: 9 seconds allow 396,900 bytes.
    const most = Math.floor((end - start) * rate) * 2;
    // The first 44 bytes are the header of the WAV file, which would be heard as noise. The offset
    // is rounded before it is doubled too, to begin on a whole sample.
    wave.subarray(44, 44 + most).copy(whole, Math.floor(start * rate) * 2);
  }
  return whole;
}

/**
 * Raw samples have no header, so their format, rate and channel count must stand before `-i`.
 */
function writeSound(pcm: Buffer, path: string): void {
  ffmpeg([...`-f s16le -ar ${rate} -ac 1 -i -`.split(' '), ...sound, path], pcm);
}

interface Film {
  title: string;
  lines: readonly SpokenLine[];
  size: SlideSize;
  /** Pictures a second. */
  rate?: number;
}

function makeFilm(
  { title, lines, size, rate = frameRate }: Film,
  audio: string | undefined,
  path: string,
): void {
  // One PNG for each second, joined end to end: that is why the input is read at one picture a
  // second, whatever `rate` the film gets.
  const slides = Buffer.concat(drawSlides(title, lines, size));
  const input = '-f image2pipe -framerate 1 -i -'.split(' ');
  // The sound is AAC already and is copied as it is. Without it the film has no sound track.
  const withSound = audio ? ['-i', audio, '-c:a', 'copy'] : [];
  // Players begin before the whole file is there.
  ffmpeg([...input, ...withSound, ...videoOptions(rate), '-movflags', '+faststart', path], slides);
}

/** One picture of each five seconds, six in a row. */
function makeTiles(film: string, path: string): void {
  const { width, height, seconds, columns } = tileSize;
  const length = Number(
    execFileSync('ffprobe', [
      ...'-v error -show_entries format=duration -of csv=p=0'.split(' '),
      film,
    ]).toString(),
  );
  // The last row may be partly empty. At five seconds a picture and six in a row, 100 seconds need
  // 20 pictures and so 4 rows.
  const rows = Math.ceil(length / seconds / columns);
  const filter = `fps=1/${seconds}:start_time=0:round=down,scale=${width}:${height},tile=${columns}x${rows}`;
  ffmpeg(['-i', film, '-vf', filter, '-frames:v', '1', '-q:v', '6', path]);
}

/** Heights from 0 to 100, ten a second. */
function waveformOf(pcm: Buffer): number[] {
  const step = Math.floor(rate / 10);
  // A rest shorter than one step is dropped. The 573,300 samples of a sound of 26 seconds make 260
  // heights of 2,205 samples each.
  const heights = Array.from({ length: Math.floor(pcm.length / 2 / step) }, (_, place) => {
    let peak = 0;
    for (let at = place * step; at < (place + 1) * step; at++) {
      peak = Math.max(peak, Math.abs(pcm.readInt16LE(at * 2)));
    }
    return peak;
  });
  // The loudest step becomes 100 and the others are measured against it. At least 1, so that
  // silence gives zeros and no division by zero.
  const most = Math.max(1, ...heights);
  return heights.map((height) => Math.round((height / most) * 100));
}

/**
 * `findRecordingParts` looks for this very name; without the file, a sample counts as having no
 * parts.
 */
function writeFacts(folder: string, facts: RecordingFacts): void {
  writeFileSync(join(folder, 'facts.json'), `${JSON.stringify(facts)}\n`);
}

function folderFor(...names: string[]): string {
  const path = join(samples, ...names);
  mkdirSync(path, { recursive: true });
  return path;
}

/** Parts of a file that players ask for one by one, and the list of them. */
function makeStream(source: string, folder: string, name: string, codec: readonly string[]): void {
  // Parts can begin only at whole pictures, and eight seconds are two of the four-second spans in
  // `videoOptions`. With `single_file` all parts lie in one `.m4s`, which `makeTalk` reads
  // afterwards.
  const list = '-f hls -hls_time 8 -hls_playlist_type vod -hls_segment_type fmp4'.split(' ');
  const path = join(folder, `${name}.m3u8`);
  ffmpeg(['-i', source, ...codec, ...list, '-hls_flags', 'single_file', path]);
}

/**
 * The best first, as `RecordingFacts` wants its streams.
 */
const qualities = [
  { name: '1080p', width: 1920, height: 1080 },
  { name: '720p', width: 1280, height: 720 },
  { name: '360p', width: 640, height: 360 },
];

/** Profile and level stand in the head of the film. */
function codecOf(film: Buffer): string {
  // After the name of the `avcC` box comes one byte for its version, then three for profile,
  // constraints and level. Bytes 64 00 28 give "avc1.640028".
  const start = film.indexOf('avcC') + 'avcC'.length + 1;
  return `avc1.${film.toString('hex', start, start + 3)}`;
}

/**
 * Matched to the lines of the talk by place, so order and number must follow its transcript. A
 * line without a counterpart gets an empty caption.
 */
const captionsInFrench = [
  'Bienvenue à la revue de conception de Tidewatch.',
  'Dans cinq entretiens sur six, les opérateurs ont trouvé l’historique des alarmes sans aide.',
  'La nouvelle page d’accueil se charge en 0,8 seconde, contre 3,1 auparavant.',
  'Haruka a redessiné les graphiques pour qu’on les distingue sans couleur.',
  'Deux clients ont demandé un résumé hebdomadaire imprimé ; nous l’essayons avec eux.',
  'Lancement le 15 : les six premières usines reçoivent la nouvelle page, les autres une semaine après.',
  'La carte quitte la page d’accueil et reçoit sa propre page.',
  'Les seuils sont fixés par site, et non par capteur.',
  'Les vieux navigateurs des salles de contrôle ne dessinent pas les nouveaux graphiques.',
];

function makeTalk(film: string, lines: readonly SpokenLine[], folder: string): void {
  // The commentary takes over the times of the lines, so that it stays in step with the slides.
  const comments = lines.map(({ start, end }, place) => ({
    start,
    end,
    text: `Commentary. This is slide ${place + 1} of ${lines.length}.`,
  }));
  const commentary = join(work, 'commentary.m4a');
  writeSound(speak(comments, 'en-us'), commentary);
  makeStream(film, folder, 'english', ['-vn', '-c:a', 'copy']);
  makeStream(commentary, folder, 'commentary', ['-vn', '-c:a', 'copy']);
  const streams = qualities.map(({ name, width, height }) => {
    const size = ['-vf', `scale=${width}:${height}`];
    // Without sound, as the English speech and the commentary have streams of their own, which go
    // with every quality.
    makeStream(film, folder, name, ['-an', ...videoOptions(talkFrameRate), ...size]);
    const stream = readFileSync(join(folder, `${name}.m4s`));
    const bitsPerSecond = Math.round((stream.length * 8) / 180) + 40_000;
    return { name, width, height, bitsPerSecond, codec: codecOf(stream) };
  });
  writeFacts(folder, {
    seconds: lines.at(-1)?.end ?? 0,
    hasTiles: true,
    streams,
    captions: {
      fr: lines.map(({ start, end }, place) => ({
        start,
        end,
        text: captionsInFrench[place] ?? '',
      })),
    },
  });
}

for (const { title, kind, transcript: lines } of generateItems(new Date())) {
  // Recordings without a transcript are passed over, as there would be nothing to speak or to
  // draw.
  if (kind !== 'recording' || !lines) continue;
  const name = title.replace(/\.mp4$/, '');
  const isTalk = name === talk;
  const size = isTalk ? { width: 1920, height: 1080 } : { width: 640, height: 360 };
  const folder = folderFor('.meetings', `${title}.parts`);
  const audio = join(work, `${name}.m4a`);
  writeSound(speak(lines, 'en-gb-x-rp'), audio);
  const film = join(samples, '.meetings', title);
  // Hides the `rate` of the sound within this loop: here it counts pictures. `speak` still uses
  // the outer one.
  const rate = isTalk ? talkFrameRate : frameRate;
  makeFilm({ title: name, lines, size, rate }, audio, film);
  makeTiles(film, join(folder, 'tiles.jpg'));
  if (isTalk) makeTalk(film, lines, folder);
  else writeFacts(folder, { seconds: lines.at(-1)?.end ?? 0, hasTiles: true });
  console.log(title);
}

const recordings = folderFor('Recordings');
const memo: SpokenLine[] = [
  { start: 0, end: 9, text: 'A note from the pier. The third buoy rides well in the waves.' },
  { start: 9, end: 18, text: 'The antenna could be two centimetres higher, so that it stays dry.' },
  { start: 18, end: 26, text: 'I will ask Tomás for a longer mast before the next test.' },
];
/**
 * Kept, because the waveform is measured on the same samples that are written as sound.
 */
const memoSound = speak(memo, 'en-gb-x-rp');
writeSound(memoSound, join(recordings, 'Voice memo from the pier.m4a'));
writeFacts(folderFor('Recordings', 'Voice memo from the pier.m4a.parts'), {
  seconds: 26,
  waveform: waveformOf(memoSound),
  transcript: memo,
});

/**
 * One line over the whole length makes `drawSlides` draw a picture for each second. Its text is
 * seen but not spoken, since these films are made without audio.
 */
const count = (seconds: number): SpokenLine[] => [{ start: 0, end: seconds, text: 'No words' }];
for (const [title, seconds, size] of [
  ['Narrow clip', 60, { width: 200, height: 356 }],
  ['Waves without a word', 20, { width: 640, height: 360 }],
] as const) {
  const film = join(recordings, `${title}.mp4`);
  makeFilm({ title, lines: count(seconds), size }, undefined, film);
  writeFacts(folderFor('Recordings', `${title}.mp4.parts`), { seconds });
}
/**
 * Written by the loop above, so this must come after it. `+faststart` has put the index in front,
 * so the first third still opens as a film and then runs out of data.
 */
const whole = readFileSync(join(samples, '.meetings', 'Budget review.mp4'));
writeFileSync(join(recordings, 'Talk that breaks off.mp4'), whole.subarray(0, whole.length / 3));
rmSync(work, { recursive: true });
