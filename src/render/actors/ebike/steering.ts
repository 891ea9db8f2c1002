// All that turns with the handlebar, modelled from the ground below the front axle. Side 1 is the rider's left.
import { type BufferGeometry, Euler, type Material, Matrix4, Quaternion, Vector3 } from 'three'
import { drawn, mixc, type Vec3, WHITE } from '../../geometry'
import { ALLOY, AMBER, LAMP, MUDGUARD, TRIM, TYRE, WHEEL_RADIUS } from './finishes'
import { GRIP } from './gloves'
import { axleProfileGeometry, between, type Finish, type ModelBatch, roundedOutline, towards } from './shape-kit'

const FACE = new Vector3(0, 0.777, -0.629).normalize()
const SLOPE = new Vector3(0, -FACE.z, FACE.y)

/** So many m before the middle of the dash, which looks up and back at the rider. */
const dashPoint = (out: number): Vec3 => [0, 1.2595 + out * FACE.y, -0.186 + out * FACE.z]

/** Where a screen lies on it. */
export const dashMount = {
  position: dashPoint(0.0122),
  quaternion: new Quaternion().setFromRotationMatrix(new Matrix4().makeBasis(new Vector3(-1, 0, 0), SLOPE, FACE)),
  width: 0.124,
  height: 0.054,
}

/** m, a mirror's glass; and the height of its middle */
export const PANE = { width: 0.134, height: 0.078, y: 1.456 }

function shield(b: ModelBatch, paint: Material): void {
  // biome-ignore format: sections
  b.fairing(paint, [0.43, 0.055, 0.125, 0.06], [0.57, 0.055, 0.16, 0.07], [0.82, 0.03, 0.2, 0.085], [0.98, -0.055, 0.18, 0.07], [1.09, -0.095, 0.15, 0.06])
  // biome-ignore format: sections
  b.fairing(TRIM, [0.46, -0.018, 0.115, 0.012], [0.6, -0.027, 0.137, 0.012], [0.82, -0.067, 0.17, 0.011], [1.05, -0.153, 0.13, 0.008])
  b.append(axleProfileGeometry(MUDGUARD, 16, -1.3, 1.4), [0, WHEEL_RADIUS, 0], paint)
  b.rod([0, 0.68, -0.04], [0, 1.13, -0.13], 0.028, TRIM)
  b.box([-0.107, 0.354, 0.075], [0.046, 0.093, 0.047], TRIM)
}

function fork(b: ModelBatch, s: number): void {
  b.rod([s * 0.1, 0.26, 0], [s * 0.1, 0.72, -0.065], 0.022, ALLOY)
  b.rod([s * 0.1, 0.27, 0], [s * 0.1, 0.45, -0.025], 0.03, TRIM)
  // Reflector and indicator
  b.box([s * 0.127, 0.395, -0.012], [0.015, 0.083, 0.028], AMBER)
  b.round([s * 0.142, 0.996, 0.022], [0.035, 0.047, 0.018], 0.007, AMBER)
}

function cowl(b: ModelBatch, paint: Material): void {
  b.rod([-0.296, GRIP.y, GRIP.z], [0.296, GRIP.y, GRIP.z], 0.011, ALLOY)
  // biome-ignore format: sections
  b.fairing(TRIM, [1.105, -0.122, 0.04, 0.036], [1.16, -0.14, 0.058, 0.047], [1.192, -0.136, 0.118, 0.08], [1.232, -0.128, 0.14, 0.092])
  // biome-ignore format: sections
  b.fairing(paint, [1.192, -0.136, 0.118, 0.08], [1.262, -0.112, 0.136, 0.08], [1.287, -0.09, 0.118, 0.062], [1.299, -0.08, 0.09, 0.046])
  b.round(dashPoint(0.001), [0.178, 0.084, 0.012], 0.005, ALLOY, dashMount.quaternion)
  b.round(dashPoint(0.005), [0.168, 0.075, 0.014], 0.006, TRIM, dashMount.quaternion)
  // The headlamp
  b.round([0, 1.236, -0.034], [0.172, 0.056, 0.03], 0.012, TRIM)
  b.round([0, 1.236, -0.022], [0.158, 0.044, 0.008], 0.004, ALLOY)
  b.round([0, 1.236, -0.017], [0.146, 0.036, 0.008], 0.005, LAMP)
}

function controls(b: ModelBatch, s: number): void {
  const at = (x: number, up = 0, forward = 0): Vec3 => [s * x, GRIP.y + up, GRIP.z + forward]
  // Switches
  b.round(at(0.159, 0.002, -0.002), [0.034, 0.044, 0.05], 0.01, TRIM)
  b.round(at(0.159, 0.024, -0.016), [0.02, 0.004, 0.016], 0.002, s > 0 ? AMBER : ALLOY)
  b.round(at(0.159, 0.01, -0.027), [0.018, 0.01, 0.004], 0.002, ALLOY)
  // The grip; the right one is the throttle.
  b.cylinder(at(0.2365), s > 0 ? 0.0165 : 0.0175, 0.122, 12, TYRE)
  b.cylinder(at(0.179), 0.0215, 0.006, 12, TYRE)
  b.cylinder(at(0.3), 0.0145, 0.008, 10, TRIM)
  // The brake lever
  const [bend, tip] = [at(0.198, 0.006, 0.056), at(0.292, -0.006, 0.051)]
  b.round(at(0.17, 0.001, 0.026), [0.016, 0.02, 0.03], 0.005, ALLOY)
  b.rod(at(0.17, 0.002, 0.04), bend, 0.0055, ALLOY)
  b.round(
    mixc(bend, tip, 0.5),
    [between(bend, tip) + 0.006, 0.013, 0.007],
    0.003,
    ALLOY,
    s > 0 ? towards(bend, tip) : towards(tip, bend),
  )
}

/** Both panes share one picture of the street behind: the left one shows its right half, turned over as in a mirror. */
const pane = (s: number): BufferGeometry =>
  drawn(B => {
    const { width, height } = PANE
    const rim = roundedOutline(width / 2, height / 2, 0.009, 6)
    rim.forEach((point, i) => {
      for (const [x, y] of [[0, 0], point, rim.at(i - 1)!]) {
        B.v([x, y, 0], [0, 0, -1], WHITE, null, (s > 0 ? 0.75 : 0.25) + x / width / 2, y / height + 0.5)
      }
    })
  }, 't')

function mirror(b: ModelBatch, s: number, glass: Finish): void {
  const tilt = new Quaternion().setFromEuler(new Euler(0.22, s * 0.34, 0, 'YXZ'))
  const centre = new Vector3(s * 0.254, PANE.y, -0.15)
  const at = (x: number, y: number, z: number) => new Vector3(x, y, z).applyQuaternion(tilt).add(centre).toArray()
  const knee: Vec3 = [s * 0.19, 1.355, -0.16]
  const joint = at(-s * 0.03, -0.026, 0.016)
  b.round(at(0, 0, 0), [0.15, 0.092, 0.024], 0.012, TRIM, tilt)
  b.rod([s * 0.162, 1.255, -0.163], knee, 0.005, ALLOY)
  b.rod(knee, joint, 0.005, ALLOY)
  b.round(joint, [0.016, 0.016, 0.016], 0.008, TRIM)
  b.append(pane(s), at(0, 0, -0.0125), glass, tilt)
}

export function steeringParts(b: ModelBatch, paint: Material, glass: Finish = ALLOY): void {
  shield(b, paint)
  cowl(b, paint)
  for (const s of [-1, 1]) {
    fork(b, s)
    controls(b, s)
    mirror(b, s, glass)
  }
}
