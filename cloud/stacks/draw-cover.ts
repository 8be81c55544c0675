/** The pictures that the sample team has put on its stacks, by name. */
export type CoverName = keyof typeof covers;

/**
 * Looks at own keys only, so a name such as "toString" gives undefined rather than something
 * inherited. The name may therefore come from anywhere.
 */
export function drawCover(name: string): string | undefined {
  if (!Object.hasOwn(covers, name)) return undefined;
  // The "slice" setting fills a frame of any shape and crops what sticks out, so the edges of a
  // drawing may be lost.
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 800 216" preserveAspectRatio="xMidYMid slice">${covers[name as CoverName]}</svg>`;
}

/**
 * Drawn once, when the module loads; the functions below can be used here because declarations are
 * hoisted. Later shapes lie over earlier ones. The gradients have different ids, "sky" and "dusk",
 * so that two covers on the same page do not take each other's colours.
 */
const covers = {
  /** A buoy on the sea in the evening. */
  waves: `
    <linearGradient id="sky" x2="0" y2="1">
      <stop stop-color="#bfe3ea"/><stop offset=".6" stop-color="#f4e3c8"/>
    </linearGradient>
    <rect width="800" height="216" fill="url(#sky)"/>
    <circle cx="604" cy="86" r="20" fill="#fff4dc"/>
    ${wave(116, 10, 300, 40, '#6db3c4')}
    ${wave(134, 12, 360, 200, '#3d8ea6')}
    <g transform="translate(470 104) rotate(5) scale(.8)">
      <path d="M-2-34h4v18h-4z" fill="#463a22"/><circle cy="-37" r="4" fill="#e2563b"/>
      <path d="M-11-16h22l9 44h-40z" fill="#f2b72c"/><path d="M-14.5 2h29l2 10h-33z" fill="#fbf3df"/>
    </g>
    ${wave(150, 12, 320, 90, '#266f8a')}
    ${wave(178, 12, 400, 300, '#17536d')}`,
  /** A map with a river and the stations along it. */
  map: `
    <rect width="800" height="216" fill="#dfe9dc"/>
    ${hills(250, 120, 8)}
    ${hills(640, 92, -14)}
    <path d="M-10 190C120 150 190 210 320 176S520 120 600 160 760 190 820 150" fill="none" stroke="#3f8fb0" stroke-opacity=".75" stroke-width="7"/>
    ${stations([176, 181], [352, 168], [486, 143], [668, 177])}`,
  /** Hills behind each other. */
  hills: `
    <linearGradient id="dusk" x2="1" y2="1">
      <stop stop-color="#c9d8fb"/><stop offset="1" stop-color="#f7dcd3"/>
    </linearGradient>
    <rect width="800" height="216" fill="url(#dusk)"/>
    <path d="M0 150C160 60 260 80 400 130S660 170 800 90V216H0z" fill="#a9bdf0"/>
    <path d="M0 180C200 110 340 190 480 150S700 110 800 150V216H0z" fill="#7f97df"/>
    <path d="M0 205C180 160 300 210 460 185S680 170 800 196V216H0z" fill="#566fc4"/>`,
  /** A drop has fallen into the water. */
  ripples: `<rect width="800" height="216" fill="#f5dfc0"/>${ripples()}`,
} as const;

/**
 * Starts left of the picture by shift and repeats the wave until it reaches at least x = 900, past
 * the right edge at 800. For a length of 300 and a shift of 40 that takes ceil(940 / 300) = 4
 * waves, from -40 to 1160.
 */
function wave(y: number, height: number, length: number, shift: number, color: string): string {
  const count = Math.ceil((900 + shift) / length);
  // "q" draws the crest and "t" mirrors it into the trough. Each rises or falls by half of height,
  // since the control point is not on the curve.
  const one = `q${length / 4} ${-height} ${length / 2} 0t${length / 2} 0`;
  // Closes the shape below the picture, at 260. The corner at -400 stays out of sight as long as
  // shift is between 0 and 400.
  return `<path d="M${-shift} ${y}${one.repeat(count)}V260H-400z" fill="${color}"/>`;
}

/** Lines of the same height, as on maps. */
function hills(x: number, y: number, turn: number): string {
  // Nine rings, from radii of 20 by 12 to 212 by 132, growing stronger outwards. Rings 0, 3 and 6
  // get the thicker line.
  return Array.from({ length: 9 }, (_, ring) => {
    const size = `rx="${20 + ring * 24}" ry="${12 + ring * 15}"`;
    const look = `stroke-opacity="${0.28 + ring * 0.06}" stroke-width="${ring % 3 ? 1.1 : 2.2}"`;
    return `<ellipse cx="${x}" cy="${y}" ${size} ${look} fill="none" stroke="#4f8a6a" transform="rotate(${turn} ${x} ${y})"/>`;
  }).join('');
}

/**
 * Each place is the centre of a ring in the 800 by 216 drawing and has to be chosen to lie on the
 * river.
 */
function stations(...places: readonly (readonly [x: number, y: number])[]): string {
  return places
    .map(([x, y]) => {
      return `<circle cx="${x}" cy="${y}" r="7" fill="#fff" stroke="#d4562f" stroke-width="4"/>`;
    })
    .join('');
}

function ripples(): string {
  // Seven circles with radii from 24 to 252, fading from 0.8 to 0.2. The outer ones reach beyond
  // the picture and are cut off at its edge.
  return Array.from({ length: 7 }, (_, ring) => {
    const look = `stroke="#d98b3d" stroke-opacity="${0.8 - ring * 0.1}" stroke-width="10"`;
    return `<circle cx="560" cy="120" r="${24 + ring * 38}" fill="none" ${look}/>`;
  }).join('');
}
