export function turnScreen(_o: 'portrait' | 'landscape') {}
