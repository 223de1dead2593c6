/**
 * The evidence that a case needs, by template and class. Before each item's name stands the kind of its files: 1 an
 * identity card, 2 photos, 3 a copy, 4 a film, 5 a recording.
 */
const classesByTemplate: Record<string, Record<string, [type: number, typeName: string][]>> = {
  农资经营案件证据目录: {
    当事人身份: [
      [1, '经营者身份证'],
      [3, '营业执照'],
      [3, '经营许可证'],
    ],
    现场情况: [
      [2, '经营场所'],
      [2, '涉案产品及标签'],
      [4, '现场检查录像'],
    ],
    交易凭证: [
      [3, '进货票据'],
      [3, '销售记录'],
    ],
    陈述: [[5, '当事人陈述录音']],
  },
  农业生产案件证据目录: {
    当事人身份: [[1, '生产者身份证']],
    生产现场: [
      [2, '生产场地'],
      [2, '投入品包装'],
    ],
  },
}

export const evidenceTemplates = Object.entries(classesByTemplate).map(([templateName, classes]) => ({
  templateName,
  slots: Object.entries(classes).flatMap(([classifyName, items]) =>
    items.map(([type, typeName]) => ({ classifyName, typeName, type })),
  ),
}))
