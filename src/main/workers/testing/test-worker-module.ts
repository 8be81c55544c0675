import { concat, NEVER, type Observable, of } from 'rxjs';
import { attachPort, createPortPair, createServices } from '#mesh/services.ts';
import { getEnvironmentContext } from '#runtime/environment.ts';
import { getExtensionVersion } from '#runtime/worker/bootstrap.ts';

export interface TestServices {
  'test-worker': {
    /** Begins and never ends. */
    transcribe(): Observable<string>;
    describe(): Description;
    exit(code: number): void;
  };
}

interface Description {
  parameters: TestParameters;
  version: string | undefined;
  extensionVersion: string | undefined;
}

interface TestParameters {
  /** Ends the worker right away. */
  exitCode?: number;
}

export default function startTestService(parameters: TestParameters): string {
  if (parameters.exitCode !== undefined) process.exit(parameters.exitCode);
  const services = joinProcess();
  services.provide(
    'test-worker',
    {
      transcribe: () => concat(of('Hello'), NEVER),
      describe: () => ({
        parameters,
        version: getEnvironmentContext()?.version,
        extensionVersion: getExtensionVersion(),
      }),
      exit: (code) => process.exit(code),
    },
    { dependencies: [] },
  );
  return 'started';
}

/** A node of the mesh that is linked to this process's own and knows the services of the tests. */
export function joinProcess() {
  const services = createServices<TestServices>();
  const [near, far] = createPortPair();
  attachPort(near);
  services.attachPort(far);
  return services;
}
