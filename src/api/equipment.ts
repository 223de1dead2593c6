import type { Suggestion } from './common'
import { get, type Page, type PageQuery } from './operation'
import { FILE_PATH, PDT_PATH } from './paths'

export interface EquipmentRecord {
  id: string
  equipmentName: string
  equipmentBriefIntroduce: string
  /** How many have asked about it. */
  salesCount: number
  /** Stored paths, joined by ",". The one after a video is its poster. */
  files: string
  /** HTML; only in the detail. */
  equipmentIntroduce?: string
}

type EquipmentPage = Page<EquipmentRecord>

export const equipmentApi = {
  /** `equipmentType` is the number of the category: 1 for the first entry of the dictionary "equipment_type". */
  getEquipmentList: get<
    PageQuery & { equipmentType: number | string; equipmentName?: string },
    EquipmentPage
  >(PDT_PATH + '/app/equipment/list'),
  getSearchEquipment: get<{ searchKey: string }, Suggestion[]>(PDT_PATH + '/app/equipment/link'),
  /** The first matches of each category. If nothing matches at all, none of the three fields is answered. */
  getSearchEquipmentList: get<
    { searchKey: string },
    Partial<Record<'basePage' | 'obtainEvidencePage' | 'meetAnEmergencyPage', EquipmentPage>>
  >(PDT_PATH + '/app/equipment/search', { history: 'equipment' }),
  getEquipmentDetail: get<{ id: string }, EquipmentRecord>(PDT_PATH + '/app/equipment/getById'),
  /** An address that a player can read without a login, for a while. */
  getvideoUrl: get<{ uploadPath: string; name?: string }, string>(FILE_PATH + '/file/getUrl'),
}
