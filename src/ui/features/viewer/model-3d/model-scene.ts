/*
 * Shows a model on a WebGL canvas and lets the pointer move the camera and the arrow keys turn the
 * model. The constructor prepares lights, camera and listeners, and resize must follow to fit the
 * picture to its canvas. Later changes ask for a frame, and those that come before it share one
 * drawing. After dispose the scene can't be used again.
 */
import {
  Box3,
  DirectionalLight,
  HemisphereLight,
  Material,
  Mesh,
  type Object3D,
  PerspectiveCamera,
  Scene,
  Sphere,
  Texture,
  WebGLRenderer,
} from 'three';
import { OrbitControls } from 'three/addons/controls/OrbitControls.js';

/** Radians that an arrow key turns the model. */
const keyStep = Math.PI / 16;

/** A model on a canvas. It is drawn only when something has changed. */
export class ModelScene {
  readonly #renderer: WebGLRenderer;
  readonly #scene = new Scene();
  readonly #camera = new PerspectiveCamera(40);
  readonly #controls: OrbitControls;
  readonly #end = new AbortController();
  #isDrawing = false;

  constructor(canvas: HTMLCanvasElement, model: Object3D) {
    this.#renderer = new WebGLRenderer({ canvas, alpha: true, antialias: true });
    this.#renderer.setPixelRatio(devicePixelRatio);
    this.#scene.add(model, new HemisphereLight(0xffffff, 0x8a8f98, 2));
    const sun = new DirectionalLight(0xffffff, 2);
    // The light goes along with who looks.
    this.#camera.add(sun);
    // The light hangs on the camera, so it shines only if the camera is part of the scene.
    this.#scene.add(this.#camera);
    this.#controls = new OrbitControls(this.#camera, canvas);
    this.#controls.addEventListener('change', () => this.#draw());
    this.#lookAt(model);
    canvas.addEventListener('keydown', (event) => this.#turnByKey(event, model), {
      signal: this.#end.signal,
    });
  }

  resize(width: number, height: number): void {
    // A height of 0 would leave the camera without a usable aspect, so the last size stays.
    if (width <= 0 || height <= 0) return;
    this.#camera.aspect = width / height;
    this.#camera.updateProjectionMatrix();
    this.#renderer.setSize(width, height, false);
    // A new size empties the canvas, so this draws at once and doesn't wait for a frame.
    this.#renderer.render(this.#scene, this.#camera);
  }

  dispose(): void {
    // Takes off the key listener and also keeps a frame already asked for from drawing with a
    // disposed renderer.
    this.#end.abort();
    this.#controls.dispose();
    this.#scene.traverse((object) => {
      if (!(object instanceof Mesh)) return;
      object.geometry.dispose();
      for (const material of [object.material].flat()) disposeMaterial(material);
    });
    this.#renderer.dispose();
    // Browsers hold few of them at a time.
    this.#renderer.forceContextLoss();
  }

  /** From above and the side, as near as all of it can be seen. */
  #lookAt(model: Object3D): void {
    const { center, radius } = new Box3().setFromObject(model).getBoundingSphere(new Sphere());
    const size = radius || 1;
    // The field of view is a full angle in degrees, and dividing by 360 gives half of it in
    // radians. For 40 degrees and a radius of 1 the distance is 1 / sin 20°, about 2.92.
    const distance = size / Math.sin((this.#camera.fov * Math.PI) / 360);
    this.#camera.position.set(0.6, 0.4, 1).normalize().multiplyScalar(distance).add(center);
    this.#camera.near = size / 100;
    this.#camera.far = distance + size * 100;
    this.#controls.target.copy(center);
    this.#controls.update();
  }

  #turnByKey(event: KeyboardEvent, model: Object3D): void {
    const turns: Readonly<Record<string, () => void>> = {
      ArrowLeft: () => model.rotateY(-keyStep),
      ArrowRight: () => model.rotateY(keyStep),
      ArrowUp: () => model.rotateX(-keyStep),
      ArrowDown: () => model.rotateX(keyStep),
    };
    // Other keys keep what they do in the browser, as the default is prevented only after a match.
    const turn = turns[event.key];
    if (!turn) return;
    event.preventDefault();
    turn();
    this.#draw();
  }

  #draw(): void {
    if (this.#isDrawing) return;
    this.#isDrawing = true;
    requestAnimationFrame(() => {
      // Cleared before drawing, so that a change from then on can ask for the next frame.
      this.#isDrawing = false;
      if (!this.#end.signal.aborted) this.#renderer.render(this.#scene, this.#camera);
    });
  }
}

function disposeMaterial(material: unknown): void {
  if (!(material instanceof Material)) return;
  // Disposing a material doesn't free its textures, which are found here among its own properties.
  for (const value of Object.values(material)) if (value instanceof Texture) value.dispose();
  material.dispose();
}
