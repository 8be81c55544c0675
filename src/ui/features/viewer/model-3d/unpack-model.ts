/*
 * Builds three.js objects from the plain data that packModel makes. Geometries and textures come
 * first, under the names by which parts and materials refer to them, so parts that name the same
 * shape share one geometry. Each part then becomes a direct child of one group, without the tree
 * it once stood in.
 */
import {
  BufferAttribute,
  BufferGeometry,
  Group,
  InstancedBufferAttribute,
  InstancedMesh,
  Line,
  LineSegments,
  type Material,
  MaterialLoader,
  Mesh,
  type Object3D,
  Points,
  Texture,
} from 'three';
import type { PackedModel, PackedPart, PackedShape } from './pack-model.ts';

/** Makes of a packed model what can be drawn. */
export function unpackModel({ shapes, textures, parts }: PackedModel): Object3D {
  const geometries = new Map(
    Object.entries(shapes).map(([name, shape]) => [name, unpackShape(shape)]),
  );
  // The written materials only name their textures, so the loader must know these before it parses
  // the first material.
  const loader = new MaterialLoader().setTextures(
    Object.fromEntries(
      Object.entries(textures).map(([name, { image, settings, repeat, offset }]) => {
        const texture = Object.assign(new Texture(image as ImageBitmap), settings);
        texture.repeat.fromArray(repeat);
        texture.offset.fromArray(offset);
        // Without this mark, three.js wouldn't upload the image to the graphics card.
        texture.needsUpdate = true;
        return [name, texture];
      }),
    ),
  );
  const model = new Group();
  for (const part of parts) {
    const materials = part.materials.map((material) => loader.parse(material as never));
    // A single material must not stay in a list: three.js draws a list by the groups of the
    // geometry, and one without groups would not appear.
    const [only] = materials;
    const object = create(
      part,
      geometries.get(part.shape),
      materials.length === 1 ? only : materials,
    );
    // The place is the one in the world, which fits here because the group itself isn't moved.
    // It's split into position, rotation and scale since three.js builds the matrix anew from
    // these before drawing.
    object.matrix.fromArray(part.place);
    object.matrix.decompose(object.position, object.quaternion, object.scale);
    model.add(object);
  }
  return model;
}

function create(
  { kind, copies }: PackedPart,
  geometry: BufferGeometry | undefined,
  material: Material | Material[] | undefined,
): Object3D {
  switch (kind) {
    case 'mesh': {
      if (!copies) return new Mesh(geometry, material);
      // A copy takes the 16 numbers of a 4 by 4 matrix, so 48 numbers make 3 copies.
      const mesh = new InstancedMesh(geometry, material, copies.length / 16);
      mesh.instanceMatrix = new InstancedBufferAttribute(copies, 16);
      return mesh;
    }
    case 'line':
      return new Line(geometry, material);
    case 'segments':
      return new LineSegments(geometry, material);
    case 'points':
      return new Points(geometry, material);
  }
}

function unpackShape({ attributes, index, groups }: PackedShape): BufferGeometry {
  const geometry = new BufferGeometry();
  for (const [name, { array, itemSize, normalized }] of Object.entries(attributes)) {
    geometry.setAttribute(name, new BufferAttribute(array, itemSize, normalized));
  }
  if (index) geometry.setIndex(new BufferAttribute(index.array, 1));
  geometry.groups = groups;
  return geometry;
}
