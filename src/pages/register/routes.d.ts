import type { Office } from '@/api/area'
import type { LawType } from '@/api/lawType'
import type { AreaStep } from '@/components/filterForm/areaPath'

declare module '@/stack' {
  interface Pages {
    'pages/register/selectArea': {
      args: {
        /**
         * 1: refuses an address that ends exactly at the level of the officer's unit; 2: shows how many check objects there
         * are.
         */
        from?: string
        pageTitle?: string
        /** JSON: the steps to begin with. */
        areaObj?: string
      }
      handed: {
        /** 1 an area, 2 a department. */
        type: 1 | 2
        title: string
        areaData?: AreaStep[]
        lawunitData?: Partial<Office>
        departData?: AreaStep[]
        /** The officer whose department changes. */
        id?: string
        postIdList?: string[]
      }
      answer: AreaStep[]
    }
    'pages/register/selectLawunit': { handed: Partial<Office>; answer: Office }
    'pages/register/selectPosition': { handed: Partial<Office>; answer: Office }
    'pages/register/lawType': {
      args: {
        /** "userPost": the officer's posts; "randomlyAssigned": all law types; else a unit's specialities. */
        pageUrl?: string
        pageTitle?: string
        companyId?: string
      }
      handed: {
        /** Codes ticked before. */
        code?: string[]
        hasSelected?: LawType[]
        /** The officer whose posts change, and where the posts are listed. */
        id?: string
        tenantDTOId?: string
        postIdList?: string[]
      }
      answer: LawType[]
    }
  }
}
