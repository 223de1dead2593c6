import type { ChoosesObjects } from '@/components/choose/objects'
import type { ChoosesOfficers } from '@/components/choose/officers'
import type { EntersParty } from '@/components/choose/party'

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/basicInfo/checkObject': ChoosesObjects
    'pages/invesEvidence/basicInfo/checkPerson': ChoosesOfficers
    'pages/invesEvidence/basicInfo/manualEntry': EntersParty & {
      args: {
        /** Set: the object of an inspection. */
        isLawEnforcement?: string
      }
    }
    'pages/invesEvidence/basicInfo/search': {
      args: ChoosesObjects['args'] & {
        /** Set: officers; else check objects. */
        page?: string
        /** Set: for an inspection. */
        isLawEnforcement?: string
      }
      handed: ChoosesObjects['handed']
      answer: ChoosesObjects['answer']
    }
    'pages/invesEvidence/checkRecord/checkPerson': ChoosesOfficers
    'pages/invesEvidence/deliveryProof/checkPerson': ChoosesOfficers
    'pages/invesEvidence/evidenceFirstkept/searchObj': ChoosesObjects
    'pages/invesEvidence/goodsList/chooseLawPeople': ChoosesOfficers
    'pages/invesEvidence/imgEvid/checkPerson': ChoosesOfficers
    'pages/invesEvidence/photoEvidence/checkPerson': ChoosesOfficers
    'pages/invesEvidence/samplingForensics/checkPerson': ChoosesOfficers
    'pages/invesEvidence/add': {
      args: {
        id: string
        /** "1" right after the case was begun. */
        isAdd?: string
      }
    }
    'pages/invesEvidence/basicInfo/index': { args: { id: string } }
  }
}
