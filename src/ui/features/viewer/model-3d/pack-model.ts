import {
  BufferAttribute,
  type BufferGeometry,
  InstancedMesh,
  type InterleavedBufferAttribute,
  Line,
  LineSegments,
  type Material,
  Mesh,
  type Object3D,
  Points,
  SkinnedMesh,
  Texture,
  Vector3,
} from 'three';

/** A model as threads can hand it over: what is drawn, without what it was made of. */
export interface PackedModel {
  shapes: Record<string, PackedShape>;
  textures: Record<string, PackedTexture>;
  parts: PackedPart[];
}

export interface PackedShape {
  attributes: Record<string, PackedList>;
  index: PackedList | undefined;
  groups: BufferGeometry['groups'];
}

interface PackedList {
  array: BufferAttribute['array'];
  itemSize: number;
  normalized: boolean;
}

export interface PackedTexture {
  image: unknown;
  settings: Pick<Texture, (typeof textureSettings)[number]>;
  repeat: [number, number];
  offset: [number, number];
}

export interface PackedPart {
  kind: 'mesh' | 'line' | 'segments' | 'points';
  shape: string;
  /** As the library writes them, with the names of textures. */
  materials: object[];
  /** Where the part is. */
  place: number[];
  /** Places of copies, 16 numbers each. */
  copies: Float32Array | undefined;
}

const textureSettings = [
  'wrapS',
  'wrapT',
  'magFilter',
  'minFilter',
  'colorSpace',
  'rotation',
  'channel',
] as const;

export function packModel(model: Object3D): PackedModel {
  const packed: PackedModel = { shapes: {}, textures: {}, parts: [] };
  model.updateMatrixWorld(true);
  model.traverse((part) => {
    const kind = kindOf(part);
    if (!kind || !(part instanceof Mesh || part instanceof Line || part instanceof Points)) return;
    const geometry: BufferGeometry = isBent(part) ? unbend(part) : part.geometry;
    packed.shapes[geometry.uuid] ??= packShape(geometry);
    packed.parts.push({
      kind,
      shape: geometry.uuid,
      materials: [part.material].flat().map((material) => packMaterial(material, packed.textures)),
      place: part.matrixWorld.toArray(),
      copies:
        part instanceof InstancedMesh ? new Float32Array(part.instanceMatrix.array) : undefined,
    });
  });
  // Readers take some files that break off, or are something else, for a model without points.
  const hasPoints = Object.values(packed.shapes).some(
    ({ attributes }) => (attributes.position?.array.length ?? 0) > 0,
  );
  if (!hasPoints) throw new Error('The model is empty');
  return packed;
}

function kindOf(part: Object3D): PackedPart['kind'] | undefined {
  if (part instanceof Mesh) return 'mesh';
  if (part instanceof LineSegments) return 'segments';
  if (part instanceof Line) return 'line';
  return part instanceof Points ? 'points' : undefined;
}

/** Bones and expressions move the points of some. */
function isBent(part: Object3D): part is Mesh {
  const hasExpressions = part instanceof Mesh && part.morphTargetInfluences?.some(Boolean);
  return part instanceof SkinnedMesh || hasExpressions === true;
}

/** The shape as it stands. */
function unbend(mesh: Mesh): BufferGeometry {
  const geometry = mesh.geometry.clone();
  const point = new Vector3();
  const points = new Float32Array((geometry.getAttribute('position')?.count ?? 0) * 3);
  for (let index = 0; index * 3 < points.length; index++) {
    mesh.getVertexPosition(index, point).toArray(points, index * 3);
  }
  geometry.setAttribute('position', new BufferAttribute(points, 3));
  geometry.computeVertexNormals();
  return geometry;
}

function packShape(geometry: BufferGeometry): PackedShape {
  return {
    attributes: Object.fromEntries(
      Object.entries(geometry.attributes)
        // These belong to bones, which aren't there any more.
        .filter(([name]) => !name.startsWith('skin'))
        .map(([name, attribute]) => [name, packList(attribute)]),
    ),
    index: geometry.index ? packList(geometry.index) : undefined,
    groups: geometry.groups,
  };
}

function packList(attribute: BufferAttribute | InterleavedBufferAttribute): PackedList {
  // Several may share one array.
  const own = attribute instanceof BufferAttribute ? attribute : attribute.clone();
  const { array, itemSize, normalized } = own as BufferAttribute;
  return { array, itemSize, normalized };
}

function packMaterial(material: Material, textures: PackedModel['textures']): object {
  const known: Record<string, { uuid: string }> = {};
  for (const texture of Object.values(material)) {
    if (!(texture instanceof Texture)) continue;
    const { uuid, image, repeat, offset } = texture;
    known[uuid] = { uuid };
    textures[uuid] ??= {
      image,
      settings: Object.fromEntries(
        textureSettings.map((name) => [name, texture[name]]),
      ) as PackedTexture['settings'],
      repeat: repeat.toArray(),
      offset: offset.toArray(),
    };
  }
  // With textures that it takes for written, it only names them.
  return material.toJSON({ textures: known, images: {} } as never);
}
