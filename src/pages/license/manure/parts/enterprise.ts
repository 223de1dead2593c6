import { isSet, type Target } from '@/components/lookup/kinds'

/** The link to the page of the company behind a fertiliser; false if the back end has no record of it. */
export function enterpriseLink(
  record: { linkSupervises: number },
  entName: string | undefined,
): Target | false {
  return (
    isSet(record.linkSupervises) &&
    !!entName && { route: 'pages/license/manure/manureEnterprise', args: { entName, navTitle: '企业信息' } }
  )
}
