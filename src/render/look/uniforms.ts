// Values that every patched material reads by reference: writing one reaches all compiled shaders at once. The
// driving renderer and the delivery district both write them before they draw, every frame.
import { Color, type DataTexture, type Texture, Vector2, Vector3, Vector4 } from 'three'

export const uniforms = {
  /** strength of everything that shines by itself at night, 0 to 1 */
  glow: { value: 0 },
  /** snow on upward faces, 0 to 1 */
  snow: { value: 0 },
  /** wetness of the roads, 0 to 1 */
  wet: { value: 0 },
  /** the colour of the low sky, which wet roads, glass, paint and water reflect */
  wetSky: { value: new Color(0, 0, 0) },
  /** 1 draws the fine detail of the patches, 0 leaves it out */
  visualQuality: { value: 1 },
  /** seconds */
  waterTime: { value: 0 },
  /** the colour of the high sky */
  waterTop: { value: new Color(0.45, 0.62, 0.85) },
  /** towards the sun, or the moon at night, for water and dry asphalt */
  waterSun: { value: new Vector3(0, 0.5, -0.8) },
  waterSunCol: { value: new Color(0, 0, 0) },
  /** the water's own haze, 0 to 1 */
  waterHaze: { value: 1 },
  /** 1 gives open country its ground textures */
  groundOn: { value: 0 },
}

/** How many lamps a wet road mirrors, and how many people on foot have a shadow. */
export const FEW = { lamps: 6, walkers: 6 }

const places = (length: number) => ({ value: Array.from({ length }, () => new Vector4(0, 0, 0, 0)) })

/** The finish of the light: see `shaders/light-patch.ts`. */
export const lighting = {
  /** the ground plan, whether there is one, and x and z of its middle */
  plan: { value: null as Texture | null },
  planOn: { value: 0 },
  planMiddle: { value: new Vector2() },
  /** towards the side from which the sun warms things, and by how much */
  sunSide: { value: new Vector3(0, 1, 0) },
  sunGlow: { value: new Color(0, 0, 0) },
  /** the share of the sun that shade takes away */
  shadeDepth: { value: 0 },
  /** x and z of the shadow of something 1 m high, and its strength */
  shadow: { value: new Vector3() },
  /** right below a street lamp */
  lampLight: { value: new Color(0, 0, 0) },
  /** the share of it that lies on everything beyond the plan */
  evenLamps: { value: 0 },
  /** by which the light of the sky is multiplied: snow throws it back */
  skyGain: { value: new Color(1, 1, 1) },
  /** the grey or blue that colours fade to, as shares of their brightness, and how far; below 0 they come out stronger */
  faded: { value: new Vector4(1, 1, 1, 0) },
  /** strength of the driver's own headlamps on what stands before him */
  ownBeam: { value: 0 },
  /** x and z of the middle of their light on the road, and sine and cosine of where the car heads */
  headlamps: { value: new Vector4() },
  /** 1 / m that they reach from there: to either side, and along */
  beamReach: { value: new Vector2() },
  /** place and strength of what a wet road mirrors: the nearest lamps, and last the next traffic light */
  mirrored: places(FEW.lamps + 1),
  signalLight: { value: new Color(0, 0, 0) },
  /** the same of people on foot, the nearest first */
  walkerFeet: places(FEW.walkers),
  /** x and z of their shadow, and both divided by the square of its length */
  stroke: { value: new Vector4() },
}

/** What only the patches and the textures themselves use. */
export const surfaces = {
  /** red grass, green furrows, blue gravel, alpha leaves */
  ground: { value: null as Texture | null },
  groundGain: { value: 1 },
  /** repeats per metre of grass, field and gravel */
  groundScale: { value: new Vector3(1 / 6, 1 / 8, 1 / 3) },
  /** repeats per metre of the leaves; 0 leaves crowns plain */
  leafScale: { value: 0 },
  /** the grain of asphalt: red grit, green broad paving */
  asphalt: { value: null as DataTexture | null },
  waterNormal: { value: null as DataTexture | null },
  /** what shines by night, laid out like the facades by day, and each pane's own light and tint */
  litWindows: { value: null as Texture | null },
  windowLights: { value: null as Texture | null },
}
