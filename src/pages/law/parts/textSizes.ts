/** In layout units, two to a pixel; the officer's choice is stored as one of them. */
export const sizes = [28, 32, 34, 36, 38]
export const STANDARD_SIZE = 32
