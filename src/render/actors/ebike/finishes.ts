// The colours of the e-bike. Only its paint and its brake lamp ever change.
export const PAINT = '#406b70'
export const TRIM = '#293437'
export const TYRE = '#222a2b'
export const ALLOY = '#9aa7a8'
export const AMBER = '#dfa744'
export const LAMP = '#fff0cb'
export const BRAKE = { off: '#8d312c', on: '#ff6652' }

/** x and radius in turn, for both mudguards */
export const MUDGUARD = [-0.094, 0.29, -0.078, 0.305, 0.078, 0.305, 0.094, 0.29, 0.09, 0.279, -0.09, 0.279]
/** m */
export const WHEEL_RADIUS = 0.26
