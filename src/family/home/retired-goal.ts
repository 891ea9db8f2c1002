// A home had a weekly goal for its furnishing once. Runs and receipts keep their fields for it, and those stay empty.

/** The goal as a shift finds it. */
export const goalSnapshot = (): null => null

/** What the shift did for it. */
export const goalChange = (): null => null

/** Its line on a receipt, which leaves out an empty one. */
export const projectHomeGoalChange = (_change: null): string => ''
