import {
  BoxGeometry,
  CylinderGeometry,
  Group,
  Mesh,
  MeshStandardMaterial,
  SphereGeometry,
  TorusGeometry,
} from 'three';
import { GLTFExporter } from 'three/addons/exporters/GLTFExporter.js';
import { OBJExporter } from 'three/addons/exporters/OBJExporter.js';
import { PLYExporter } from 'three/addons/exporters/PLYExporter.js';
import { STLExporter } from 'three/addons/exporters/STLExporter.js';

/** The buoy, once in each format that can be written. By file name. */
export async function makeSampleModels(): Promise<Record<string, string | Uint8Array>> {
  // What the exporters expect of a browser.
  Object.assign(globalThis, { FileReader: BlobReader, requestAnimationFrame: setImmediate });
  const buoy = buildBuoy();
  // Nothing is rendered here, so the positions and turns of the parts have to be worked out before
  // exporters read them.
  buoy.updateMatrixWorld(true);
  // A DataView may cover just a part of its buffer, so its offset and length are kept. Null
  // becomes an empty file.
  const binary = (content: ArrayBuffer | DataView | null) =>
    content instanceof DataView
      ? new Uint8Array(content.buffer, content.byteOffset, content.byteLength)
      : new Uint8Array(content ?? new ArrayBuffer());
  return {
    'Buoy.glb': await exportGlb(buoy),
    'Buoy.obj': new OBJExporter().parse(buoy),
    'Buoy for the printer.stl': binary(new STLExporter().parse(buoy, { binary: true })),
    'Buoy, scanned.ply': binary(new PLYExporter().parse(buoy, () => {}, { binary: true })),
  };
}

function buildBuoy(): Group {
  const buoy = new Group();
  const add = (
    geometry: BoxGeometry | CylinderGeometry | SphereGeometry | TorusGeometry,
    color: number,
    [x, y, z]: readonly [number, number, number],
  ) => {
    const mesh = new Mesh(geometry, new MeshStandardMaterial({ color, roughness: 0.5 }));
    mesh.position.set(x, y, z);
    buoy.add(mesh);
    return mesh;
  };
  add(new CylinderGeometry(1.2, 0.9, 0.6, 40), 0xe8b21d, [0, 0, 0]);
  // A torus stands upright when made; the quarter turn lays it flat around the body. Adding
  // returns the mesh so that it can be turned in the same line.
  add(new TorusGeometry(1.2, 0.1, 10, 40), 0x22333c, [0, 0.3, 0]).rotateX(Math.PI / 2);
  add(new CylinderGeometry(0.35, 0.6, 1.4, 32), 0xe8b21d, [0, 1, 0]);
  add(new BoxGeometry(0.5, 0.6, 0.04), 0x1c2a63, [0, 1.05, 0.52]).rotateX(-0.15);
  add(new CylinderGeometry(0.04, 0.04, 1, 12), 0x22333c, [0, 2.2, 0]);
  add(new SphereGeometry(0.12, 20, 14), 0xb32f2f, [0, 2.75, 0]);
  return buoy;
}

async function exportGlb(buoy: Group): Promise<Uint8Array> {
  const result = await new GLTFExporter().parseAsync(buoy, { binary: true });
  // The exporter's type also allows a JSON object, which is its result when binary is not asked
  // for.
  if (!(result instanceof ArrayBuffer)) throw new Error('The model should be binary');
  return new Uint8Array(result);
}

/**
 * As much of a FileReader as the export needs. The result is set before the handler is called, and
 * the handler is looked up only then, so it may be assigned after reading has begun.
 */
class BlobReader {
  result: ArrayBuffer | undefined;
  onloadend: (() => void) | undefined;

  readAsArrayBuffer(blob: Blob): void {
    void blob.arrayBuffer().then((result) => {
      this.result = result;
      this.onloadend?.();
    });
  }
}
