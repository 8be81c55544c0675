import { Subject } from 'rxjs';
import type { HostPower } from '../../host.ts';
import type { Bus } from './message-bus.ts';

/** Follows sleep and waking through the system's login manager; silent where there is none. */
export function createPower(systemBus: Promise<Bus | undefined>): HostPower {
  const resume$ = new Subject<void>();
  void systemBus
    .then((bus) =>
      bus?.listen(
        {
          service: 'org.freedesktop.login1',
          path: '/org/freedesktop/login1',
          interface: 'org.freedesktop.login1.Manager',
          member: 'PrepareForSleep',
        },
        // True announces the sleep, false comes after it.
        (isComing) => {
          if (isComing === false) resume$.next();
        },
      ),
    )
    .catch(() => undefined);
  return { resume$: resume$.asObservable() };
}
