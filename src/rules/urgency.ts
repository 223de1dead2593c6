/** How soon a plan is to be carried out, by its code. */
export const urgencies: Record<string, string> = { 1: '常规', 2: '紧急', 3: '特急' }
