import { addRoutes } from '../../server/routes'
import { sendTable } from '../../server/standIn'
import { pesticideRegisters } from '../../sample/pesticides'

/**
 * Stands in for the public registry, which publishes the labels as they were approved. It answers phones on other
 * machines, too, because everybody may read these labels.
 */
addRoutes((app) => {
  app.get('/stand-in/pesticide-label', (request, reply) => {
    const { pdno = '' } = request.query as { pdno?: string }
    const label = pesticideRegisters.find((one) => one.certificateCode === pdno)
    const lines = label
      ? [
          ['农药登记证号', label.certificateCode],
          ['农药名称', label.pesticideName],
          ['登记证持有人', label.holderName],
          ['毒性', label.toxicity],
          [
            '有效成分',
            label.constituents
              .map((one) => `${one.constituentCn} ${one.content}${one.contentUnit}`)
              .join('、'),
          ],
          ...label.dosageinfos.map((use) => [
            use.cropsName,
            `${use.controlObjects}：${use.dosage}，${use.useMethod}`,
          ]),
          ['有效期至', label.validLastDay],
        ]
      : [['农药登记证号', `${pdno}：未查询到标签`]]
    return sendTable(reply, '农药标签（模拟）', lines)
  })
})
