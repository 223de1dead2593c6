export {}

/** Every look-up list can be told to search for a key as if it had been opened with it. */
interface Lookup {
  args: Partial<Record<string, string>>
  offers: { searchFor(key: string, navTitle?: string): void }
}

declare module '@/stack' {
  interface Pages {
    'pages/license/seed/seedImportRecord': Lookup
    'pages/license/pesticide/pesticideRegister': Lookup
  }
}
