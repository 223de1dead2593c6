/** Questions that officers ask again and again, with the answers that they mostly hear. */
export const questionTemplates = [
  {
    templateName: '农资经营者询问',
    questionVOList: [
      ['请介绍一下你的基本情况。'],
      ['你与被检查的经营场所是什么关系？', '我是经营者。', '我是店员。'],
      ['你是否取得营业执照和经营许可证？', '已取得，证照齐全。', '只有营业执照。'],
      ['涉案产品是从哪里购进的？', '从批发市场购进。', '由厂家业务员送货上门。'],
      ['购进时是否查验了产品标签、质量检验合格证明和许可证明文件？', '查验了。', '没有查验。'],
      ['涉案产品购进了多少，购进价格是多少？'],
      ['已经销售了多少，销售价格是多少？'],
      ['是否建立了进销货台账？', '建立了。', '没有建立。'],
      ['你是否知道该行为违反了有关规定？', '现在知道了。'],
      ['你还有什么需要补充的吗？', '没有了。'],
    ],
  },
  {
    templateName: '农业生产者询问',
    questionVOList: [
      ['你种植（养殖）的品种和规模是多少？'],
      ['所用投入品从哪里购买，是否保留了购买凭证？', '在镇上农资店购买，有票据。', '没有票据。'],
      ['使用时是否按照标签标注的范围和剂量？', '按标签使用。'],
      ['是否有使用记录？', '有。', '没有。'],
      ['产品是否已经上市销售？', '还没有。', '已经销售了一部分。'],
    ],
  },
].map(({ templateName, questionVOList }, templateIndex) => ({
  templateName,
  questionVOList: questionVOList.map(([question, ...answers], i) => ({
    id: `${templateIndex + 1}${String(i + 1).padStart(2, '0')}`,
    question,
    orderNo: i + 1,
    answerList: answers,
  })),
}))
