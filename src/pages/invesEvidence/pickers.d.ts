import type { EntersPartyPerson } from '@/components/checkObject/person'
import type { ChoosesObjects } from '@/components/choose/objects'
import type { ChoosesOfficers } from '@/components/choose/officers'
import type { EntersParty } from '@/components/choose/party'

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/basicInfo/checkObject': ChoosesObjects
    'pages/invesEvidence/basicInfo/checkPerson': ChoosesOfficers
    'pages/invesEvidence/basicInfo/manualEntry': EntersParty & {
      args: {
        /** Set if the party is the object of an inspection. */
        isLawEnforcement?: string
        /** Set for the party of a fine on the spot that is written item by item. */
        isPenalty?: string
        /** Set for the party of a fine on the spot whose decision is already written. */
        isDecision?: string
      }
    }
    'pages/invesEvidence/basicInfo/search': {
      args: ChoosesObjects['args'] & {
        /** Set to search officers. Otherwise the page searches parties. */
        page?: string
        /** Set if the party is chosen for an inspection. */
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
    'pages/invesEvidence/askRecord/checkPerson': ChoosesOfficers
    'pages/invesEvidence/askRecord/choosePeople': ChoosesOfficers
    'pages/invesEvidence/checkRecord/choosePeople': ChoosesOfficers
    'pages/invesEvidence/electronicRecord/checkPerson': ChoosesOfficers
    'pages/invesEvidence/electronicRecord/chooseLawPeople': ChoosesOfficers
    'pages/invesEvidence/electronicRecord/choosePeople': ChoosesOfficers
    'pages/invesEvidence/evidenceFirstkept/lawPer': ChoosesOfficers
    'pages/invesEvidence/goodsList/choosePeople': ChoosesOfficers
    'pages/invesEvidence/imgEvid/lawPer': ChoosesOfficers
    'pages/invesEvidence/photoEvidence/lawPer': ChoosesOfficers
    'pages/invesEvidence/samplingForensics/lawPer': ChoosesOfficers
    'pages/invesEvidence/sealProofDecide/record': ChoosesOfficers
    'pages/invesEvidence/sceneRecord/checkPerson': ChoosesOfficers
    'pages/invesEvidence/sceneRecord/choosePeople': ChoosesOfficers
    'pages/invesEvidence/evidenceFirstkept/changeObj': EntersParty
    'pages/invesEvidence/evidenceFirstkept/manualEntryObj': EntersParty
    'pages/invesEvidence/samplingForensics/changeObj': EntersParty
    'pages/invesEvidence/askRecord/partyPeople': EntersPartyPerson
    'pages/invesEvidence/checkRecord/partyPeople': EntersPartyPerson
    'pages/invesEvidence/sceneRecord/partyPeople': EntersPartyPerson
    'pages/invesEvidence/electronicRecord/partyPeople': EntersPartyPerson
  }
}
