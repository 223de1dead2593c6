import type { ChoosesOfficers } from '@/components/choose/officers'

declare module '@/stack' {
  interface Pages {
    'pages/invesEvidence/basicInfo/checkPerson': ChoosesOfficers
    'pages/invesEvidence/checkRecord/checkPerson': ChoosesOfficers
    'pages/invesEvidence/deliveryProof/checkPerson': ChoosesOfficers
    'pages/invesEvidence/goodsList/chooseLawPeople': ChoosesOfficers
    'pages/invesEvidence/imgEvid/checkPerson': ChoosesOfficers
    'pages/invesEvidence/photoEvidence/checkPerson': ChoosesOfficers
    'pages/invesEvidence/samplingForensics/checkPerson': ChoosesOfficers
  }
}
