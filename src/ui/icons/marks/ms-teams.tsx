/*
 * Draws two people, one behind the other, and a tile with a letter T in front. Five gradients tell
 * the overlapping shapes apart.
 */
import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const msTeams: Drawing = {
  definitions: [
    linear([16, 9, 23, 19], '#7f88ef', '#4f55c4'),
    linear([17, 3, 22, 8], '#a3abff', '#6f77e6'),
    linear([7, 9, 18, 22], '#8c95ff', '#5158cf'),
    linear([9, 1, 16, 8], '#b4bbff', '#7b83eb'),
    linear([1, 7, 12, 19], '#5a62d8', '#3a41a6'),
  ],
  // Ordered from far to near, as later shapes cover earlier ones: the far body starts at x 15,
  // under the near one, which reaches to 17.5. Paints arrive in the order of the definitions.
  shapes: ([farBody, farHead, nearBody, nearHead, tile]) => (
    <>
      <path d="M15 9.5h7a1.5 1.5 0 0 1 1.5 1.5v4.5a4.5 4.5 0 0 1-8.5 2z" fill={farBody} />
      <circle cx="19.5" cy="5.7" r="2.5" fill={farHead} />
      <path
        d="M7 9.5h9a1.5 1.5 0 0 1 1.5 1.5v5.5a6 6 0 0 1-12 0V11A1.5 1.5 0 0 1 7 9.5z"
        fill={nearBody}
      />
      <circle cx="12.5" cy="4.9" r="3.4" fill={nearHead} />
      <path
        d="M2.5 7H11a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H2.5a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2z"
        fill={tile}
      />
      <path d="M3.5 9.7H10v1.7H7.6v5H5.9v-5H3.5z" fill="#fff" />
    </>
  ),
};

export const [MsTeamsBright, MsTeamsDark] = createIconPair('MsTeams', msTeams);
