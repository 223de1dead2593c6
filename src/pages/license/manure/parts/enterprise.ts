import { isSet, type Target } from '@/components/lookup/kinds'

/** The company behind a fertiliser, when it is on file. */
export function enterprise(record: { linkSupervises: number }, entName: string | undefined): Target | false {
  return (
    isSet(record.linkSupervises) &&
    !!entName && { route: 'pages/license/manure/manureEnterprise', args: { entName, navTitle: '企业信息' } }
  )
}
