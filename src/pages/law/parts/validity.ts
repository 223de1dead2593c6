import type { LawStatus } from '@/api/law'

const names: Record<string, string> = { 1: '现行有效', 2: '失效', 3: '已被修改' }

export const validity = (status: LawStatus) => names[String(status)] ?? '尚未生效'
