import type { GoneReason } from '../host.ts';

/** How the browser calls the ends of its processes, in our words. */
export function goneReason(status: string): GoneReason {
  switch (status) {
    case 'killed':
      return 'killed';
    case 'oom':
    case 'oom-killed':
      return 'oom';
    case 'launch-failed':
    case 'failed to launch':
      return 'launch-failed';
    case 'abnormal':
    case 'abnormal exit':
      return 'abnormal-exit';
    default:
      return 'crashed';
  }
}
