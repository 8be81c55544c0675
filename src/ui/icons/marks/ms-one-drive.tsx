import { type Drawing, linear } from '../drawing/drawing.tsx';
import { createIconPair } from '../drawing/icon-pair.tsx';

export const msOneDrive: Drawing = {
  definitions: [
    linear([4, 6, 15, 14], '#0a4fa8', '#0f6cbd'),
    linear([14, 8, 22, 15], '#1a86d9', '#1490df'),
    linear([1, 10, 10, 19], '#1368ce', '#1a86d9'),
    linear([6, 20, 21, 14], '#28a8ea', '#5fd0f8'),
  ],
  shapes: ([back, right, left, front]) => (
    <>
      <path d="M4.500 10.500a6.500 6.500 0 0 1 12.300-1.700L13 15z" fill={back} />
      <path d="M12 10.500a6 6 0 0 1 7.200 1.100 4.300 4.300 0 0 1 2.600 6.900z" fill={right} />
      <path
        d="M5.500 9.700a4.900 4.900 0 0 1 5.600.4l3 2.400L3 18.600a4.900 4.900 0 0 1 2.500-8.900z"
        fill={left}
      />
      <path
        d="M2.600 18.200 13 11.900l9 6.400a4.400 4.400 0 0 1-3 1.200H6a5 5 0 0 1-3.400-1.300z"
        fill={front}
      />
    </>
  ),
};

export const [MsOneDriveBright, MsOneDriveDark] = createIconPair('MsOneDrive', msOneDrive);
