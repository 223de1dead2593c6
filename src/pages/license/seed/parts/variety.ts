import type { VarietyLinks } from '@/api/license/seed'
import { listChip, lookupLink, type Chip } from '@/components/lookup/kinds'

/** The fields that hold a variety's number and its crop. They differ between the three kinds of records. */
interface VarietyFields<R> {
  number: keyof R & string
  crop: keyof R & string
}

/** The chips of a variety. The chip to its licences has another place in the list than on the detail page. */
export function varietyChips<R extends VarietyLinks & { varietyName: string }>(
  { number, crop }: VarietyFields<R>,
  { licencesChipIndex }: { licencesChipIndex: number },
) {
  // With a `modeId` in its address, a page looks at once for what the address names.
  const sales = (flag: keyof R & string, text: string, typeId: number): Chip<R> => ({
    flag,
    text,
    to: (record) => ({
      route: 'pages/license/seed/seedRecord',
      args: { modeId: 1, searchKey: record.varietyName, cropName: String(record[crop] ?? ''), typeId },
    }),
  })
  const chips: Chip<R>[] = [
    {
      flag: 'linkStops',
      text: '停止推广',
      to: (record) => ({
        route: 'pages/license/seed/seedStopDetail',
        args: { modeId: 1, number: String(record[number]), navTitle: '停止推广' },
      }),
    },
    listChip<R>('linkRecords', '引种备案', 'pages/license/seed/seedImportRecord', number),
    {
      flag: 'linkSafes',
      text: '品种权保护',
      to: (record) => lookupLink('pages/license/seed/seedProtect', record.varietyName, '品种权保护'),
    },
    sales('linkOperaconagen', '委托代销', 2),
    sales('linkOperanotpack', '经营不分装', 3),
  ]
  const licences = listChip<R>('linkLicenses', '经营许可', 'pages/license/seed/seedLicense', number)
  chips.splice(licencesChipIndex, 0, licences)
  return chips
}

/** Texts from the registry begin with an empty line. */
export function withoutFirstBreak(text: string | null | undefined) {
  return (text ?? '').replace(/^\r?\n/, '')
}
