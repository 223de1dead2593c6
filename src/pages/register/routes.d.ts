import type { Office } from '@/api/area'
import type { LawType } from '@/api/lawType'
import type { AreaStep } from '@/components/filterForm/areaPath'

declare module '@/stack' {
  interface Pages {
    /**
     * Chooses an area, or a department of a unit. With `from` only the `args` count, without it only what is handed
     * over.
     */
    'pages/register/selectArea': {
      args: {
        /**
         * 1 (`REFUSES_UNITS_LEVEL`): refuses an area of exactly the level of the officer's unit, such as a county for a
         * county's officer. Larger and smaller areas are accepted.
         * 2 (`WITH_OBJECT_COUNTS`): each area shows how many check objects lie in it.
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
        /** The area chosen so far. */
        areaData?: AreaStep[]
        /** The unit whose departments can be chosen. */
        lawunitData?: Partial<Office>
        /** The department chosen so far, in the form of an area. */
        departData?: AreaStep[]
        /** The officer whose department changes. */
        id?: string
        /** The officer's posts, which are sent with the change of his department. */
        postIdList?: string[]
      }
      answer: AreaStep[]
    }
    'pages/register/selectLawunit': { handed: Partial<Office>; answer: Office }
    /** Chooses the post (职位) with which an officer registers. Units and posts have the same type. */
    'pages/register/selectPosition': { handed: Partial<Office>; answer: Office }
    'pages/register/lawType': {
      args: {
        /**
         * "userPost": the page shows posts in place of law types, saves the chosen ones itself and answers nothing;
         * "randomlyAssigned": all law types; else a unit's specialities.
         */
        pageUrl?: string
        pageTitle?: string
        companyId?: string
      }
      handed: {
        /** The codes of the law types that are ticked at first. */
        code?: string[]
        /** The same as `code`, as whole law types. It counts only without `code`. */
        hasSelected?: LawType[]
        /** The officer whose posts change. */
        id?: string
        /** The tenant whose posts can be chosen. */
        tenantDTOId?: string
        /** The posts that are ticked at first. */
        postIdList?: string[]
      }
      answer: LawType[]
    }
  }
}
