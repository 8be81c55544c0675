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
  shapes: ([farBody, farHead, nearBody, nearHead, tile]) => (
    <>
      <path
        d="M15 9.500h7a1.500 1.500 0 0 1 1.500 1.500v4.500a4.500 4.500 0 0 1-8.500 2z"
        fill={farBody}
      />
      <circle cx="19.500" cy="5.700" r="2.500" fill={farHead} />
      <path
        d="M7 9.500h9a1.500 1.500 0 0 1 1.500 1.500v5.500a6 6 0 0 1-12 0V11A1.500 1.500 0 0 1 7 9.500z"
        fill={nearBody}
      />
      <circle cx="12.500" cy="4.900" r="3.400" fill={nearHead} />
      <path
        d="M2.500 7H11a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2H2.500a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2z"
        fill={tile}
      />
      <path d="M3.500 9.700H10v1.700H7.600v5H5.900v-5H3.500z" fill="#fff" />
    </>
  ),
};

export const [MsTeamsBright, MsTeamsDark] = createIconPair('MsTeams', msTeams);
