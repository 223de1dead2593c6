import { isSet, type Target } from '@/components/lookup/kinds'
import type { GivenArgs } from '@/stack'

/** Whether the registries of approved and of registered varieties hold a record's variety: 1 if so. */
interface VarietyFlags {
  linkChecks: number
  linkRegisters: number
}

/** The number of the registry that holds the variety; undefined if neither does. */
function varietyTypeId({ linkChecks, linkRegisters }: VarietyFlags) {
  if (isSet(linkChecks)) return 1
  if (isSet(linkRegisters)) return 2
  return undefined
}

/**
 * The link to a variety. `key` has the variety's number and `modeId` 1, or the names of variety and crop and `modeId`
 * 2.
 */
function varietyLink(flags: VarietyFlags, key: GivenArgs): Target | undefined {
  const typeId = varietyTypeId(flags)
  return (
    typeId && {
      route: 'pages/license/seed/seedQueryDetail',
      args: { ...key, typeId, navTitle: '品种查询详情' },
    }
  )
}

export function varietyByNumber(record: VarietyFlags & { number: string }) {
  return varietyLink(record, { modeId: 1, number: record.number })
}

interface NamedVariety {
  varietyName: string
  cropName: string
  registryFlags: VarietyFlags
}

export function varietyByName({ varietyName, cropName, registryFlags }: NamedVariety) {
  return varietyLink(registryFlags, { modeId: 2, varietyName, cropName })
}

/** The web page from which a record was taken; undefined if its address isn't one of the web. */
export function sourcePage(address: string | undefined): Target | undefined {
  if (!address || !/^https?:\/\//i.test(address)) return undefined
  return {
    route: 'components/pageHorizontal/pageVerticalHTML',
    args: { path: address, navTitle: '数据来源' },
  }
}

interface StoredDocument {
  navTitle: string
  downloadPath: string
  newFileName: string
  sourceFileName: string
}

/** The viewer that shows a record's document. */
export function storedDocument(document: StoredDocument): Target {
  return { route: 'components/pageHorizontal/pageVerticalPDF', args: { ...document } }
}
