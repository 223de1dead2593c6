import { kindOf, type DocumentKindName } from '@/rules/documentKinds'
import type { Route } from '@/stack'

/** A row on the page of a case: one kind of documents, or the basic information. */
interface Entry {
  route: Route
  /** The field of the case's statistics with the number of documents; for the basic information, the case's name. */
  statisticField: string
  /** The field with the number of sealed documents. */
  sealedCountField?: string
  /** The text below the entry's name. */
  labelFor(statistic: number | string | undefined): string
}

function documentEntry(kindName: DocumentKindName, route: Route, title = kindOf(kindName).name): Entry {
  const kind = kindOf(kindName)
  return {
    route,
    statisticField: kind.counted!,
    sealedCountField: kind.sealsCounted,
    labelFor: (count) => (count ? `${count}份${title}` : `制作${title}`),
  }
}

/** The entries of a case's page, by the code of the back end's categories. */
export const entries: Record<string, Entry | undefined> = {
  gp_proof: {
    route: 'pages/invesEvidence/basicInfo/index',
    statisticField: 'lawName',
    labelFor: (name) => String(name || '录入基本信息'),
  },
  gp_proof_photo: documentEntry('scenePhoto', 'pages/invesEvidence/photoEvidence/index'),
  gp_proof_image: {
    ...documentEntry('extractionSheet', 'pages/invesEvidence/imgEvid/list'),
    // Unlike other entries, this one shows the count alone.
    labelFor: (count) => String(count || '上传证据提取单'),
  },
  gp_proof_electronic_record: documentEntry('electronicRecord', 'pages/invesEvidence/electronicRecord/index'),
  gp_proof_inquiry: documentEntry('inquiry', 'pages/invesEvidence/askRecord/index'),
  gp_proof_siterecord: documentEntry('siteRecord', 'pages/invesEvidence/checkRecord/index'),
  gp_proof_sampling: documentEntry('sampling', 'pages/invesEvidence/samplingForensics/index'),
  gp_goods_list: documentEntry('goodsList', 'pages/invesEvidence/goodsList/index', '场所/设施/财物清单'),
  gp_proof_evid: documentEntry('preservation', 'pages/invesEvidence/evidenceFirstkept/index'),
  gp_proof_seal_deci: documentEntry('sealDecision', 'pages/invesEvidence/sealProofDecide/list'),
  gp_proof_seal_record: documentEntry('sealRecord', 'pages/invesEvidence/sceneRecord/index'),
  gp_delivery_proof: documentEntry('delivery', 'pages/invesEvidence/deliveryProof/index'),
}
