import { type BufferGeometry, DoubleSide, Mesh, MeshStandardMaterial, type Object3D } from 'three';

/** Reads a model. Each format has a module of its own, loaded with the first such file. */
export async function loadModel(bytes: ArrayBuffer, extension: string): Promise<Object3D> {
  const model = await parse(bytes, extension);
  // Only this format says which faces are seen from one side alone.
  if (extension !== '.glb') showBothSides(model);
  return model;
}

/** Programs turn some faces inwards: walls and roofs would be missing. */
function showBothSides(model: Object3D): void {
  model.traverse((part) => {
    if (!(part instanceof Mesh)) return;
    for (const material of [part.material].flat()) material.side = DoubleSide;
  });
}

async function parse(bytes: ArrayBuffer, extension: string): Promise<Object3D> {
  switch (extension) {
    case '.3ds': {
      const { TDSLoader } = await import('three/addons/loaders/TDSLoader.js');
      return new TDSLoader().parse(bytes, '');
    }
    case '.dae': {
      const { ColladaLoader } = await import('three/addons/loaders/ColladaLoader.js');
      const model = new ColladaLoader().parse(textOf(bytes), '');
      if (!model) throw new Error('The model is empty');
      return model.scene;
    }
    case '.fbx': {
      const { FBXLoader } = await import('three/addons/loaders/FBXLoader.js');
      return new FBXLoader().parse(bytes, '');
    }
    case '.glb': {
      const { GLTFLoader } = await import('three/addons/loaders/GLTFLoader.js');
      return (await new GLTFLoader().parseAsync(bytes, '')).scene;
    }
    case '.obj': {
      const { OBJLoader } = await import('three/addons/loaders/OBJLoader.js');
      return withSurfaces(new OBJLoader().parse(textOf(bytes)));
    }
    case '.ply': {
      const { PLYLoader } = await import('three/addons/loaders/PLYLoader.js');
      return meshOf(new PLYLoader().parse(bytes));
    }
    case '.stl': {
      const { STLLoader } = await import('three/addons/loaders/STLLoader.js');
      return meshOf(new STLLoader().parse(bytes));
    }
    default:
      throw new Error(`No loader for ${extension}`);
  }
}

/** Some formats have a shape, and perhaps colours, but no surface. */
function meshOf(geometry: BufferGeometry): Mesh {
  if (!geometry.hasAttribute('normal')) geometry.computeVertexNormals();
  return new Mesh(geometry, surfaceOf(geometry));
}

/** The colours are in a file of their own, which isn't there: all white, no edge could be seen. */
function withSurfaces(model: Object3D): Object3D {
  model.traverse((part) => {
    if (part instanceof Mesh) part.material = surfaceOf(part.geometry);
  });
  return model;
}

function surfaceOf(geometry: BufferGeometry): MeshStandardMaterial {
  const vertexColors = geometry.hasAttribute('color');
  return new MeshStandardMaterial({ color: 0xc9ccd1, vertexColors });
}

function textOf(bytes: ArrayBuffer): string {
  return new TextDecoder().decode(bytes);
}
