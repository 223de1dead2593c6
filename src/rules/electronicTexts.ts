/** The texts of a record on electronic evidence, with their titles, in the order of its form and its paper. */
export const electronicTexts = {
  mediumAndState: '提取的电子数据原始存储介质名称及状态',
  methodAndProcess: '提取方法和过程',
  dataContent: '提取的电子数据内容',
  checkValue: '电子数据的完整性校验值',
}

export const electronicTextNames = Object.keys(electronicTexts) as (keyof typeof electronicTexts)[]
