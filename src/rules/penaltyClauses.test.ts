import { expect, it } from 'vitest'
import { BASIS, clauseText, clauseToSend, DISCRETION, VIOLATED, withClauses } from './penaltyClauses'

it('a clause from the law library is cited by its law and article, a changed or typed one as the officer wrote it', () => {
  const article = { code: '1', lawName: '《甲法》', articleNo: '第一条', splitContent: '应当建账。' }
  const handTyped = { code: '', lawName: '', articleNo: '', splitContent: '' }
  const clauses = [
    { ...article, lawRegulationsFull: '《甲法》第一条 应当建账。' },
    { ...article, lawRegulationsFull: '《甲法》第一条第二款' },
    { ...handTyped, lawRegulationsFull: ' ' },
    // Typed text stays as it is, whatever signs it has.
    { ...handTyped, lawRegulationsFull: '乙规&%#"》' },
  ]
  expect(clauseText(clauses)).toBe('《甲法》第一条、《甲法》第一条第二款、乙规&%#"》')
  const withTextOfArticle = true
  expect(clauseText(clauses.slice(0, 1), withTextOfArticle)).toBe('《甲法》第一条:“应当建账。”')
  // Other back ends write a clause of the library in these forms.
  for (const lawRegulationsFull of ['应当建账。', '甲法第一条', '《甲法》第一条：“应当建账。”'])
    expect(clauseText([{ ...article, lawRegulationsFull }])).toBe('《甲法》第一条')
})

it('clauses of all three lists are sent with their type and the same fields, and a law from the library between title marks', () => {
  const { violated, basis, standards, discretion } = withClauses({
    violateClauseList: [{ code: '7', lawName: '甲法', articleNo: '第一条', splitContent: '应当建账。' }],
    basisClauseList: [{ lawRegulationsFull: '乙规' }],
    discretionList: [
      { lawDiscretionDataId: '3', lawDiscretionDataName: '丙基准', lawDiscretionDataFull: '丙基准从轻' },
    ],
  })
  expect([...violated, ...basis, ...standards].map(clauseToSend)).toEqual([
    {
      type: VIOLATED,
      code: '7',
      lawName: '《甲法》',
      articleNo: '第一条',
      splitContent: '应当建账。',
      lawRegulationsFull: '应当建账。',
    },
    { type: BASIS, code: '', lawName: '', articleNo: '', splitContent: '', lawRegulationsFull: '乙规' },
    {
      type: DISCRETION,
      code: '3',
      lawName: '《丙基准》',
      articleNo: '',
      splitContent: '',
      lawRegulationsFull: '丙基准从轻',
    },
  ])
  // `discretion` is the text in which a decision cites all `standards`.
  expect(discretion).toBe('丙基准从轻')
})
