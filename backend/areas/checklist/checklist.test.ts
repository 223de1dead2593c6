import type { FastifyInstance } from 'fastify'
import { beforeAll, beforeEach, expect, it } from 'vitest'
import { checklistApi } from '@/api/checklist'
import { commonApi } from '@/api/common'
import { redBlackListApi } from '@/api/redBlackList'
import { inspectionNumberText } from '@/rules/caseNumber'
import { REPEAT } from '../../server/answer'
import { resetCollections } from '../../server/collection'
import { createServer } from '../../server/server'
import { signIn as signInTo } from '../../server/testing'
import { checklists } from './inspections'
import { addItem, headingOf, items } from './records'

let app: FastifyInstance
beforeAll(async () => {
  app = await createServer()
})
beforeEach(resetCollections)

/** Officers 1 and 2 make the inspections together. 4 is a colleague. */
const signIn = (officer: number) => signInTo(app, officer)

async function beginInspection(ask: Awaited<ReturnType<typeof signIn>>) {
  const { data } = await ask(checklistApi.getCaseNo)
  return (await ask(checklistApi.saveCheckNo, { ...data, isSkipNumber: 0 })).data
}

it('two inspections never have the same number, and only the officers of an inspection change it', async () => {
  const [ask, askAsColleague] = [await signIn(1), await signIn(4)]
  const [first, second] = [await beginInspection(ask), await beginInspection(askAsColleague)]
  expect([first.casenoFifth, second.casenoFifth]).toEqual(['1', '2'])
  // A third one is refused, and not stored, if it takes the first one's number.
  const takenNumber = { ...first, officeName: '青穗市农业农村局', checklistId: '', isSkipNumber: 0 }
  expect(await ask(checklistApi.saveCheckNo, takenNumber)).toMatchObject({ code: REPEAT })
  const year = first.casenoFourth
  expect(checklists.where('casenoFourth', year)).toHaveLength(2)

  // An inspection is found by its number.
  const search = { current: 1, searchKey: inspectionNumberText(second.caseno) }
  expect((await ask(checklistApi.thinkList, search)).data).toEqual([{ label: search.searchKey }])
  const { records } = (await ask(checklistApi.list, search)).data
  expect(records).toMatchObject([{ checklistId: second.checklistId }])

  // An inspection needs two officers.
  const { checklistId } = first
  const onlyOne = { checklistId, checkPersonIds: '1' }
  expect(await ask(checklistApi.updateCheckPerson, onlyOne)).toMatchObject({ msg: /两/ })
  await ask(checklistApi.updateCheckPerson, { checklistId, checkPersonIds: '1,2' })

  // Both may change it, but no colleague.
  const change = { checklistId, address: '田园路 100% & <b>' }
  expect(await askAsColleague(checklistApi.updateCheckInfo, change)).toMatchObject({ status: 403 })
  const askAsSecondOfficer = await signIn(2)
  await askAsSecondOfficer(checklistApi.updateCheckInfo, change)
  const { data } = await ask(checklistApi.detail, { checklistId })
  expect(data).toMatchObject({ address: change.address, inspDesc: '', isInspComplete: '0' })
})

it('a unit that has set no abbreviations goes on with those of its last number', async () => {
  const ask = await signIn(22)
  // The sample units have abbreviations, so those of this officer's unit are emptied first.
  for (const paramCode of ['district_abbr', 'office_abbr'])
    await ask(commonApi.saveForGp, { officeId: '103', paramCode, paramValue: '' })
  const { data } = await ask(checklistApi.getCaseNo)
  const typed = { casenoFirst: '白', casenoSecond: '农' }
  await ask(checklistApi.saveCheckNo, { ...data, ...typed, isSkipNumber: 0 })
  expect((await ask(checklistApi.getCaseNo)).data).toMatchObject({ ...typed, casenoFifth: '2' })
})

it('the proposed result names what was found, a bad rating leads to the black list, and a violation to a case', async () => {
  const ask = await signIn(1)
  const { checklistId } = await beginInspection(ask)
  await ask(checklistApi.updateCheckPerson, { checklistId, checkPersonIds: '1,2' })
  const objectId = '3'
  // The back end takes the party from its directory by this id. It requires the other fields, but doesn't use them.
  await ask(checklistApi.updateCheckObject, {
    checklistId,
    checkObjectsDirectoryId: objectId,
    checkObjectId: objectId,
    enterpriseNature: 2,
    enterpriseType: '2',
    supervisesType: '7',
    supervisesId: '',
    area: '',
  })

  // The result is proposed from the checked items.
  const [uncheckedAct, violatedAct, noProduct] = ['1', '3', '']
  const uncheckedItem = addItem(checklistId, uncheckedAct, noProduct)
  const proposed = () => ask(checklistApi.getCheckContentAndResult, { checklistId })
  expect(await proposed()).toMatchObject({ msg: '尚未检查任何项目' })
  const violation = items.save({
    ...addItem(checklistId, violatedAct, noProduct),
    isChecked: '1',
    isIllegal: '1',
  })
  const texts = (await proposed()).data
  expect(texts.inspDesc).toContain(headingOf(violation))
  expect(texts.inspDesc).not.toContain(headingOf(uncheckedItem))
  expect(texts.inspResult).toMatch(/^发现以下涉嫌违法行为：\n1\.[^\n]+$/)
  await ask(checklistApi.updateCheckInfo, { checklistId, ...texts })

  // A rating consists of whole and half stars. A bad one puts the party on the black list, if the officer agrees.
  const party = { checklistId, checkObjectsDirectoryId: objectId }
  expect(await ask(checklistApi.saveStar, { ...party, creditLevel: 5.2 })).toMatchObject({ code: 'A0500' })
  /** Rates the party. Answers the list that the officer is offered to put it on, if any. */
  const offerAfter = async (creditLevel: number) => {
    await ask(checklistApi.saveStar, { ...party, creditLevel })
    return (await ask(checklistApi.rankList, { ...party, type: 'save' })).data
  }
  expect(await offerAfter(3.5)).toBeUndefined()
  const offer = await offerAfter(1.5)
  expect(offer).toMatchObject({ type: 'black', button: true })
  await ask(checklistApi.toRank, { objectId, type: offer.type })
  // The party stands on the list now, so it isn't offered again.
  expect(await offerAfter(1)).toBeUndefined()
  const { data } = await ask(redBlackListApi.redAndBlackList, {
    listType: 'black',
    listDelFlag: 0,
    current: 1,
    size: 99,
  })
  expect(data.records).toContainEqual(expect.objectContaining({ checkObjectsDirectoryId: objectId }))

  // The party stays on the black list, even if the unit's rule for the red one lets everybody in: it
  // asks for a credit level of at least 1, which is the lowest.
  const { data: setting } = await ask(redBlackListApi.querySetting)
  setting.redSetting[0].ruleList[0].rule = '[{"threshold":1}]'
  expect((await ask(redBlackListApi.ChangeSettings, setting)).code).toBe('S0000')
  expect(await offerAfter(1)).toBeUndefined()

  // Officer 4 has a trial account: he is offered no list, and gets nobody onto one.
  const askOnTrial = await signIn(4)
  const trialInspection = {
    checklistId: (await beginInspection(askOnTrial)).checklistId,
    checkObjectsDirectoryId: '5',
  }
  checklists.save({ checklistId: trialInspection.checklistId, objectId: '5' })
  expect((await askOnTrial(checklistApi.saveStar, { ...trialInspection, creditLevel: 1 })).code).toBe('S0000')
  expect((await askOnTrial(checklistApi.rankList, { ...trialInspection, type: 'save' })).data).toBeUndefined()
  expect(await askOnTrial(checklistApi.toRank, { objectId: '5', type: 'black' })).toEqual({ status: 403 })

  // An investigation takes over the party and the officers of the inspection.
  const [act] = (await ask(checklistApi.getIllegalLawEhaviorList, { checklistId })).data
  expect(act.lawEhaviorId).toBe(violation.lawEhaviorId)
  const newCase = await ask(checklistApi.chooseLawEhaviorToGpOnsitePunish, { checklistId, ...act })
  expect(newCase.data).toMatchObject({
    checklistId,
    objectDirectoryId: objectId,
    personVOList: [{ userId: '1' }, { userId: '2' }],
  })
})
