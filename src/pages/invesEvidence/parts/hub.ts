import { kindOf, type DocumentKindName } from '@/rules/documentKinds'
import type { Route } from '@/stack'

interface Entry {
  route: Route
  /** The names under which the back end counts the documents, and the sealed ones among them. */
  counted: string
  sealsCounted?: string
  /** The line below the entry's name. */
  says(count: number | string | undefined): string
}

const made = (thing: string) => (count?: number | string) => (count ? `${count}份${thing}` : `制作${thing}`)

function entry(name: DocumentKindName, route: Route, thing = kindOf(name).name): Entry {
  const kind = kindOf(name)
  return { route, counted: kind.counted!, sealsCounted: kind.sealsCounted, says: made(thing) }
}

/** Where the hub of a case leads, by the code of the back end's categories. */
export const entries: Record<string, Entry | undefined> = {
  gp_proof: {
    route: 'pages/invesEvidence/basicInfo/index',
    counted: 'lawName',
    says: (name) => String(name || '录入基本信息'),
  },
  gp_proof_photo: entry('scenePhoto', 'pages/invesEvidence/photoEvidence/index'),
  gp_proof_image: {
    ...entry('extractionSheet', 'pages/invesEvidence/imgEvid/list'),
    says: (count) => String(count || '上传证据提取单'),
  },
  gp_proof_electronic_record: entry('electronicRecord', 'pages/invesEvidence/electronicRecord/index'),
  gp_proof_inquiry: entry('inquiry', 'pages/invesEvidence/askRecord/index'),
  gp_proof_siterecord: entry('siteRecord', 'pages/invesEvidence/checkRecord/index'),
  gp_proof_sampling: entry('sampling', 'pages/invesEvidence/samplingForensics/index'),
  gp_goods_list: entry('goodsList', 'pages/invesEvidence/goodsList/index', '场所/设施/财物清单'),
  gp_proof_evid: entry('preservation', 'pages/invesEvidence/evidenceFirstkept/index'),
  gp_proof_seal_deci: entry('sealDecision', 'pages/invesEvidence/sealProofDecide/list'),
  gp_proof_seal_record: entry('sealRecord', 'pages/invesEvidence/sceneRecord/index'),
  gp_delivery_proof: entry('delivery', 'pages/invesEvidence/deliveryProof/index'),
}
