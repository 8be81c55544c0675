import { get, getp } from '#mesh/services.ts';
import { connectToMesh } from '#ui/shell/start/connect-to-mesh.ts';

// Before the page's own scripts: the port is given only once.
connectToMesh();
Reflect.set(globalThis, 'testMesh', { get, getp });
