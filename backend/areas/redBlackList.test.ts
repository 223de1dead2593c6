import { expect, it } from 'vitest'
import { redBlackListApi, type RedBlackEntry, type RedBlackSetting } from '@/api/redBlackList'
import { resetCollections } from '../server/collection'
import { createServer } from '../server/server'
import { signIn } from '../server/testing'

it('saving a changed rule puts objects on its list, but none that an officer took off; an unchanged one puts nobody there', async () => {
  const app = await createServer()
  resetCollections()
  const ask = await signIn(app, 1)
  const listedIds = async (): Promise<string[]> => {
    const query = { listType: 'red', listDelFlag: 0, current: 1, size: 999 }
    const { records } = (await ask(redBlackListApi.redAndBlackList, query)).data
    return records.map((one: RedBlackEntry) => one.checkObjectsDirectoryId)
  }
  const saveRules = async (change: (setting: RedBlackSetting) => void = () => {}) => {
    const { data: setting } = await ask(redBlackListApi.querySetting)
    change(setting)
    expect((await ask(redBlackListApi.ChangeSettings, setting)).code).toBe('S0000')
  }
  const idsBefore = await listedIds()

  // Accounts that only try the app out may not clear a list.
  const askAsTrialAccount = await signIn(app, 4)
  expect(await askAsTrialAccount(redBlackListApi.clearRedAndBlackList, { type: 'red' })).toEqual({
    status: 403,
  })

  await ask(redBlackListApi.clearRedAndBlackList, { type: 'red' })
  await saveRules()
  expect(await listedIds()).toEqual([])

  // The first rule lists objects by their credit level, and every object has at least level 1.
  await saveRules(({ redSetting: [byLevel] }) => (byLevel.ruleList[0].rule = '[{"threshold":1}]'))
  const idsAfter = await listedIds()
  expect(idsAfter.length).toBeGreaterThan(0)
  expect(idsAfter.filter((id) => idsBefore.includes(id))).toEqual([])

  const { data: setting } = await ask(redBlackListApi.querySetting)
  // The fourth rule needs two thresholds: a credit level and a number of inspections.
  setting.redSetting[3].ruleList[0].rule = '[{"threshold":5}]'
  expect(await ask(redBlackListApi.ChangeSettings, setting)).toMatchObject({ msg: '上榜规则有误' })
})

it('an object to which both changed rules apply is put on the black list', async () => {
  const app = await createServer()
  resetCollections()
  const ask = await signIn(app, 1)
  const countListed = async (listType: string): Promise<number> =>
    (await ask(redBlackListApi.redAndBlackList, { listType, listDelFlag: 0, current: 1, size: 1 })).data.total
  const [redBefore, blackBefore] = [await countListed('red'), await countListed('black')]
  const { data: setting } = await ask(redBlackListApi.querySetting)
  // Credit levels go from 1 to 5. So every object is at or above the red threshold, and at or below the black one.
  setting.redSetting[0].ruleList[0].rule = '[{"threshold":1}]'
  setting.blackSetting[0].ruleList[0].rule = '[{"threshold":5}]'
  await ask(redBlackListApi.ChangeSettings, setting)
  expect(await countListed('red')).toBe(redBefore)
  expect(await countListed('black')).toBeGreaterThan(blackBefore)
})
