/*
 * Checks readModel from the request to the drawn objects, with real files served by address and
 * with small models written here as text. Models that can be read are judged by the size of their
 * box or by their materials, not by their inner make-up. Broken ones must reject, either with a
 * message about missing data or with the type for damaged files. One signal, which is never
 * aborted, serves all tests.
 */
import { Box3, DoubleSide, Mesh, Vector3 } from 'three';
import { expect, test } from 'vitest';
import { PreviewErrorType } from '../errors/file-preview-error.ts';
import { readModel } from './read-model.ts';

const { signal } = new AbortController();

const samples = import.meta.glob<string>('/cloud/files/samples/Archives and models/Buoy*', {
  query: '?url',
  import: 'default',
  eager: true,
});

test.each(Object.entries(samples))('%s is read in a thread', async (path, address) => {
  const bytes = await (await fetch(address)).arrayBuffer();
  const model = await readModel({ bytes, extension: path.slice(path.lastIndexOf('.')) }, signal);
  expect(new Box3().setFromObject(model).getSize(new Vector3()).length()).toBeGreaterThan(0.1);
});

const encode = (text: string) => new TextEncoder().encode(text).buffer;

test('markup is read there, too', async () => {
  // Nine numbers with a stride of 3 make the points (0, 0, 0), (2, 0, 0) and (0, 3, 0), so the box
  // around the triangle measures 2 by 3 by 0.
  const points = '<source id="p"><float_array id="a" count="9">0 0 0 2 0 0 0 3 0</float_array>';
  const access =
    '<technique_common><accessor source="#a" count="3" stride="3"/></technique_common></source>';
  const vertices = '<vertices id="v"><input semantic="POSITION" source="#p"/></vertices>';
  const triangle =
    '<triangles count="1"><input semantic="VERTEX" source="#v" offset="0"/><p>0 1 2</p></triangles>';
  const text = `<COLLADA version="1.4.1"><asset/><library_geometries><geometry id="g"><mesh>${points}${access}${vertices}${triangle}</mesh></geometry></library_geometries>
    <library_visual_scenes><visual_scene id="s"><node><instance_geometry url="#g"/></node></visual_scene></library_visual_scenes>
    <scene><instance_visual_scene url="#s"/></scene></COLLADA>`;
  const model = await readModel({ bytes: encode(text), extension: '.dae' }, signal);
  expect(new Box3().setFromObject(model).getSize(new Vector3()).toArray()).toEqual([2, 3, 0]);
});

test('a wall is there from both sides, whichever way it was drawn', async () => {
  const wall = 'v 0 0 0\nv 1 0 0\nv 0 1 0\nf 1 2 3\n';
  const model = await readModel({ bytes: encode(wall), extension: '.obj' }, signal);
  // A child that isn't a mesh would give false here, so the comparison also proves that the wall
  // is one mesh and nothing else.
  const sides = model.children.map((part) => part instanceof Mesh && part.material.side);
  expect(sides).toEqual([DoubleSide]);
});

// Each text claims far more than it holds. The first promises 4,000,000,000 points and brings one
// line; in the last, the four letters after the 80 bytes of header are read as a count of
// 2,054,847,098 triangles. Reserving memory by such counts could exhaust it before the lack of
// data is noticed.
test.each([
  ['.ply', 'ply\nformat ascii 1.0\nelement vertex 4000000000\nproperty float x\nend_header\n0\n'],
  [
    '.glb',
    `glTF\x02\0\0\0\x40\0\0\0\x2d\0\0\0JSON${'{"accessors":[{"count":300000000}]}'.padEnd(45)}`,
  ],
  ['.stl', `${'\0'.repeat(80)}zzzz`],
])('a %s that says it has more than is there is refused at once', async (extension, text) => {
  await expect(readModel({ bytes: encode(text), extension }, signal)).rejects.toThrow('incomplete');
});

test.each([
  ['.obj', ''],
  ['.stl', 'solid broken'],
  ['.glb', 'something else'],
])('a %s without a model is called damaged', async (extension, text) => {
  await expect(readModel({ bytes: encode(text), extension }, signal)).rejects.toMatchObject({
    type: PreviewErrorType.FileDamaged,
  });
});
