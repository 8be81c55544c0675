/*
 * Prepares all samples in memory, as a map from path to content, and writes them at the end, one
 * after the other. The same few texts come back in several forms: plain, in other encodings and
 * inside an archive. Dates and values are computed from fixed starts and never from the clock, so
 * another run gives the same texts. Large samples are compressed with gzip before they are
 * written.
 */
import { mkdir, writeFile } from 'node:fs/promises';
import { dirname, join } from 'node:path';
import { gzipSync } from 'node:zlib';
import { strToU8, zipSync } from 'fflate';
import { makeSampleModels } from './make-sample-models.ts';

/**
 * Writes the samples of texts, pages, links, archives and models into `samples`, where they are committed:
 *
 *     node cloud/files/make-samples.ts
 */
const river = `Interview with the harbour master, 14 May

Q: How do you learn today that the water rises?
A: I look out of the window. At night I don’t.

Q: And the buoys?
A: The old ones send twice a day. When the storm came in March, the last message was seven hours old.
`;

const notes = `# Test in the harbour basin

Three prototypes were in the water for **six weeks**.

| Prototype | Messages | Lost |
| --- | ---: | ---: |
| 1 | 6,048 | 312 |
| 2 | 6,048 | 41 |
| 3 | 6,048 | 3 |

## What we changed after the first week

1. The aerial stands 12 cm higher.
2. The lid has a second seal.
3. ~~The battery is changed every month.~~ It lasts.

\`\`\`ts
const isSafe = level < warningLevel;
\`\`\`

More is in the [manual](https://notes.example/buoy-manual).
`;

/**
 * The title, the marked line and the data attribute each change if a viewer lets scripts run, and
 * the picture of one pixel would be fetched from elsewhere if it lets pages load things.
 */
const page = `<!doctype html>
<html lang="en">
<head>
<meta charset="utf-8">
<title>Tide table</title>
<style>
body { font: 16px/1.5 system-ui, sans-serif; margin: 32px; color: #14323f; }
h1 { color: #0d5c75; } td, th { padding: 4px 16px 4px 0; text-align: left; }
</style>
<script>document.title = 'The script ran'; document.documentElement.dataset.ran = 'yes';</script>
</head>
<body>
<h1>Tide table for the harbour</h1>
<p id="state">No script has changed this line.</p>
<script>document.getElementById('state').textContent = 'A script has run.';</script>
<img src="https://tracker.example/seen.png" alt="" width="1" height="1">
<table>
<tr><th>Day</th><th>High water</th><th>Low water</th></tr>
<tr><td>Monday</td><td>04:12</td><td>10:31</td></tr>
<tr><td>Tuesday</td><td>05:01</td><td>11:20</td></tr>
<tr><td>Wednesday</td><td>05:47</td><td>12:08</td></tr>
</table>
<p><a href="https://notes.example/tides" target="_self">How the table is made</a></p>
</body>
</html>
`;

const measurements = [
  'Time,Station,Level (cm),Battery (%),Note',
  ...Array.from({ length: 240 }, (_, hour) => {
    // Hours beyond 23 roll over into the next days, so 240 rows cover ten days, from 4 May 00:00
    // to 13 May 23:00.
    const time = new Date(Date.UTC(2026, 4, 4, hour)).toISOString().slice(0, 16).replace('T', ' ');
    const level = Math.round(180 + 95 * Math.sin(hour / 1.98) + 8 * Math.sin(hour / 7));
    // Five rows have a note, the first at hour 17 and then one each 48 hours. It contains a comma
    // and therefore needs its quotes.
    const note = hour % 48 === 17 ? '"Maintenance, lid open"' : '';
    // The stations take turns, and the battery loses one percent in 12 hours: 100 at first, 81 in
    // the last row.
    return `${time},Pier ${(hour % 3) + 1},${level},${100 - Math.floor(hour / 12)},${note}`;
  }),
].join('\n');

/** A line for each message of a buoy, up to so many bytes. */
function stationLog(size: number): string {
  const lines: string[] = [];
  // The lines are plain ASCII, so their length in characters is also that in bytes. Whole lines
  // are added until the size is reached, and the cut below makes it exact, mostly in the middle of
  // the last line.
  for (let length = 0, second = 0; length < size; second += 7) {
    const time = new Date(Date.UTC(2026, 4, 4) + second * 1000).toISOString();
    const level = Math.round(180 + 95 * Math.sin(second / 7128));
    const line = `${time} pier-1 level=${level}cm: battery, aerial and lid are as they should be, next message in 7 s\n`;
    lines.push(line);
    length += line.length;
  }
  return lines.join('').slice(0, size);
}

const mib = 1024 * 1024;
/** Written files stay the same when nothing has changed. */
const mtime = new Date(2026, 4, 14);
const pack = (text: string | Uint8Array) => gzipSync(text, { level: 9 });
/**
 * The byte order mark is encoded with the text, so swapping each pair of bytes turns it as well:
 * FF FE becomes FE FF, and readers can tell the order from it.
 */
const wide = (text: string, isBigEndian: boolean) => {
  const bytes = Buffer.from(`\uFEFF${text}`, 'utf16le');
  return isBigEndian ? bytes.swap16() : bytes;
};
const link = (url: string) => `[InternetShortcut]\r\nURL=${url}\r\n`;

/**
 * Five digits keep the days in order when sorted by name. The levels run from 150 to 246 and then
 * start again.
 */
const manyFiles = Object.fromEntries(
  Array.from({ length: 10_000 }, (_, index) => [
    `Day ${String(index + 1).padStart(5, '0')}.txt`,
    strToU8(`Level at noon: ${150 + (index % 97)} cm`),
  ]),
);

/**
 * The keys are paths below the folder of samples, and their folders are made while writing. The
 * two station logs differ by one byte, exactly 4 MiB and one more, so they stand on both sides of
 * a limit at that size. The archive of ten thousand days is stored without compression, since gzip
 * around it does better over all its small entries together.
 */
const files: Readonly<Record<string, string | Uint8Array>> = {
  'Texts and pages/Interview with the harbour master.txt': river,
  'Texts and pages/Interview, from an old computer.txt': wide(river, false),
  'Texts and pages/Interview, from a very old computer.txt': wide(river, true),
  'Texts and pages/Test in the harbour basin.md': notes,
  'Texts and pages/Water levels.csv': measurements,
  'Texts and pages/Tide table.html': page,
  'Texts and pages/Manual of the buoy.url': link('https://notes.example/buoy-manual'),
  'Texts and pages/Link without a target.url': link(''),
  'Texts and pages/Station log.log.packed': pack(stationLog(4 * mib)),
  'Archives and models/Test documents.zip': zipSync(
    {
      'Read me.txt': strToU8('All that belongs to the test in May.\n'),
      'Protocols/Week 1.md': strToU8(notes),
      'Protocols/Water levels.csv': strToU8(measurements),
      'Protocols/Raw data/Pier 1.log': strToU8(stationLog(20_000)),
      'Pages/Tide table.html': strToU8(page),
      'Recordings/Radio.wav': new Uint8Array(64),
      'Empty.txt': new Uint8Array(),
    },
    { mtime },
  ),
  'Archives and models/Ten thousand days.zip.packed': pack(
    zipSync({ 'Noon levels': manyFiles }, { level: 0, mtime }),
  ),
  'Not shown/Contract (encrypted).txt': 'Nobody can read this.',
  'Not shown/Survey (uploading).txt': 'Only a part of it is here.',
  'Not shown/Minutes (damaged).txt': 'The cloud fails to read this.',
  'Not shown/Housing.sldasm': new Uint8Array(4096),
  'Not shown/Station log of the year.log.packed': pack(stationLog(4 * mib + 1)),
};

/**
 * The models are made only here, as their export is asynchronous, and get their folder put before
 * their names.
 */
const models = Object.entries(await makeSampleModels()).map(
  ([name, content]) => [`Archives and models/${name}`, content] as const,
);
for (const [name, content] of [...Object.entries(files), ...models]) {
  const path = join(import.meta.dirname, 'samples', name);
  // Does nothing when the folder is there already, so files that share one need no special case.
  await mkdir(dirname(path), { recursive: true });
  await writeFile(path, content);
}
