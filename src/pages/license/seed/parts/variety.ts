import type { VarietyLinks } from '@/api/license/seed'
import { linkToRegistry, lookupLink, type RegistryLink } from '@/components/lookup/kinds'

interface VarietyLinkOptions<R> {
  numberField: keyof R & string
  cropField: keyof R & string
  /** The link to the variety's licences stands after the link with this flag. */
  licenceLinkStandsAfter: keyof VarietyLinks
}

/** The links of a variety, which lead to the other registries of seeds. */
export function varietyLinks<R extends VarietyLinks & { varietyName: string }>({
  numberField,
  cropField,
  licenceLinkStandsAfter,
}: VarietyLinkOptions<R>) {
  /** A link to the filings about the variety. One page lists three kinds of filings; `typeId` chooses one. */
  const filings = (flag: keyof R & string, text: string, typeId: number): RegistryLink<R> => ({
    flag,
    text,
    to: (record) => ({
      route: 'pages/license/seed/seedRecord',
      args: {
        // Without a `modeId` the page doesn't search for the key.
        modeId: 1,
        searchKey: record.varietyName,
        cropName: String(record[cropField] ?? ''),
        typeId,
      },
    }),
  })
  const links: RegistryLink<R>[] = [
    {
      flag: 'linkStops',
      text: '停止推广',
      to: (record) => ({
        route: 'pages/license/seed/seedStopDetail',
        // Without a `modeId` the page looks for an `id` instead of the `number`.
        args: { modeId: 1, number: String(record[numberField]), navTitle: '停止推广' },
      }),
    },
    linkToRegistry<R>({
      flag: 'linkRecords',
      text: '引种备案',
      route: 'pages/license/seed/seedImportRecord',
      searchKeyFrom: numberField,
    }),
    {
      flag: 'linkSafes',
      text: '品种权保护',
      to: (record) => lookupLink('pages/license/seed/seedProtect', record.varietyName, '品种权保护'),
    },
    filings('linkOperaconagen', '委托代销', 2),
    filings('linkOperanotpack', '经营不分装', 3),
  ]
  const licences = linkToRegistry<R>({
    flag: 'linkLicenses',
    text: '经营许可',
    route: 'pages/license/seed/seedLicense',
    searchKeyFrom: numberField,
  })
  const indexBefore = links.findIndex(({ flag }) => flag === licenceLinkStandsAfter)
  return links.toSpliced(indexBefore + 1, 0, licences)
}

/** Texts from the registry begin with an empty line. */
export function withoutFirstBreak(text: string | null | undefined) {
  return (text ?? '').replace(/^\r?\n/, '')
}
