import {
  feedApprovalNumberApi,
  feedLicensesApi,
  feedProFilingApi,
  feedRegistersApi,
  type FeedProduct,
} from '@/api/license/feed'
import { makePdf } from '../../documents/pdf'
import * as sample from '../../sample/feeds'
import { lazyFile } from '../../server/files'
import { hasMatches, registry } from '../../server/registry'

// Each registry names the fields in which a search looks (`search`), and, if its records expire, the field that says
// when (`ends`). Its flags say whether another registry has something about a record, so that the app can lead there.
// `hasMatches()` searches that registry, by the code in its path. `fitsQuery` tests what the app sends beside the
// search key.

registry(feedRegistersApi, {
  rows: sample.feedRegisters,
  id: 'pdtFeedRegistersId',
  search: ['regNumber', 'comName', 'entName'],
  ends: 'expiredAt',
  fitsQuery: (row, { isRenew }) => !isRenew || String(row.isRenew) === isRenew,
})

registry(feedLicensesApi, {
  rows: sample.feedLicenses,
  id: 'pdtFeedLicensesId',
  search: ['licenceNum', 'qyName'],
  ends: 'expiredAt',
  flags: {
    linkApproval: (row) => hasMatches('pdtFeedApprovalNumber', row.licenceNum),
    linkFiling: (row) => hasMatches('pdtFeedProFiling', row.licenceNum),
  },
})

const linkLicenses = (row: FeedProduct) => hasMatches('pdtFeedLicenses', row.licenceNum)

registry(feedApprovalNumberApi, {
  rows: sample.feedApprovals,
  id: 'pdtFeedApprovalNumberId',
  search: ['pubProdName', 'executeStandard', 'approvalNumber', 'qyName', 'licenceNum'],
  flags: { linkLicenses },
})
registry(feedProFilingApi, {
  rows: sample.feedFilings,
  id: 'pdtFeedProFilingId',
  search: ['pubProdName', 'qyName', 'licenceNum'],
  flags: { linkLicenses },
})

/**
 * Makes the PDF file that a product's record names; without a name there is none. The app asks for an approval by its
 * number, and for a label by the record's `labelLegend`.
 */
function addDocument(product: FeedProduct, fileName: string, title: string, moreFields: [string, string][]) {
  const { downloadPath, pubProdName, qyName, licenceNum } = product
  if (!downloadPath || !fileName) return
  lazyFile(`${downloadPath}/${fileName}`, fileName, () =>
    makePdf({
      title,
      blocks: [
        {
          fields: [
            ['产品名称', pubProdName],
            ['生产企业', qyName],
            ['生产许可证', licenceNum],
            ...moreFields,
          ],
        },
        { gap: 12 },
        { text: '产品成分分析保证值、原料组成、使用说明及贮存条件以产品标签为准。', indent: true },
      ],
    }),
  )
}

for (const one of sample.feedApprovals)
  addDocument(one, one.approvalNumber, '饲料产品批准信息', [
    ['批准文号', one.approvalNumber],
    ['批准日期', one.approvalDate],
  ])
for (const one of sample.feedFilings)
  addDocument(one, one.labelLegend, '饲料产品标签', [['备案日期', one.filingDate]])
