import type { SeedLicense } from '@/api/license/seed'
import { linkToRegistry, lookupLink, type RegistryLink } from '@/components/lookup/kinds'

/** A link to the filings made under a licence. One page lists three kinds of filings; `typeId` chooses one. */
function filings(
  flag: keyof SeedLicense,
  text: string,
  key: 'entName' | 'outLicense',
  typeId: number,
): RegistryLink<SeedLicense> {
  return {
    flag,
    text,
    to(record, from) {
      // In a list, the link of type 3 leads to the filings of exactly this licence. The other links, and those on the
      // licence's own page, search for the firm's name or the licence's number as a text.
      const isForThisLicenceOnly = from === 'row' && typeId === 3
      return lookupLink('pages/license/seed/seedRecord', record[key], '经营备案', {
        typeId,
        seedLicense: isForThisLicenceOnly ? 1 : undefined,
      })
    },
  }
}

export const seedLicenseLinks: RegistryLink<SeedLicense>[] = [
  linkToRegistry({
    flag: 'linkSafes',
    text: '品种权保护',
    route: 'pages/license/seed/seedProtect',
    searchKeyFrom: 'entName',
  }),
  filings('linkOperabranch', '分支机构', 'entName', 1),
  filings('linkOperaconagen', '委托代销', 'outLicense', 2),
  filings('linkOperanotpack', '经营不分装', 'outLicense', 3),
]

function certificate(type: 1 | 2) {
  const text = type === 1 ? '主证' : '副证'
  return {
    text,
    to: ({ pdtSeedLicensesId }: SeedLicense) => ({
      route: 'components/pageHorizontal/pageHorizontalImgBook' as const,
      args: { id: pdtSeedLicensesId, navTitle: `${text}预览`, type },
    }),
  }
}

export const certificates = { label: '主副证预览', choices: [certificate(1), certificate(2)] }
