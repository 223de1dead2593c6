import type { Suggestion } from '../common'
import { get } from '../operation'
import { PDT_PATH } from '../paths'
import { expiringLookupApi, lookupApi } from './hub'

/** `expiringLookupApi` and `lookupApi` put `PDT_PATH` before this path themselves. */
const FERTILIZER = '/app/pdt/fertilizer/'

export interface FertilizerRegister {
  pdtFertilizerRegistersId: string
  tempRegNumber: string
  regNumber: string
  /** The common name of the product. Its trade name follows. */
  comName: string
  name: string
  /** The number of the standard that the product follows. */
  staNumber: string
  proForm: string
  entName: string
  legalPerson: string
  phone: string
  /** The address with its postcode. */
  addressZip: string
  /** What the product contains, in figures, as it was registered. */
  regIndex: string
  /** The strains of bacteria that work in it. */
  bactName: string
  /** What it is suited for, such as crops. */
  fixRange: string
  sendAt: string
  expiredAt: string
  /** The address of the page from which the record comes. */
  dataLink: string
  remark: string
  /** 1 if the registration has expired. */
  isExpire: number
  /** 1 if the manufacturer is on file, so that `fodderEnterpriseDetail` answers it. */
  linkSupervises: number
}

export interface FertilizerFiling {
  pdtFertilizerProId: string
  /** "A": filed with the ministry, "B": with the province, "C": from abroad. */
  category: string
  generalName: string
  recordNumber: string
  recordTime: string
  /** The form of the product, such as granules. */
  proCommon: string
  companyName: string
  /** What the product contains, in figures. */
  support: string
  properCrop: string
  linkSupervises: number
}

/** A registration or a filing, each with the fields of its own. */
export interface FertilizerAssociation extends Partial<FertilizerRegister>, Partial<FertilizerFiling> {
  /** "registers" for a registration, anything else for a filing. */
  fertilizerType: string
  pdtFertilizerId: string
  isExpire: number
  linkSupervises: number
}

export interface FertilizerEnterprise {
  entName: string
  creditCode: string
  /** The legal representative. */
  username: string
  address: string
}

const REGISTERS = FERTILIZER + 'pdtFertilizerRegisters'
export const fertilizerRegisterApi = {
  ...expiringLookupApi<FertilizerRegister>(REGISTERS),
  /** Manufacturers of fertilizers by name, in spite of the operation's own name. */
  fodderEnterpriseDetail: get<{ entName: string }, FertilizerEnterprise[]>(
    PDT_PATH + REGISTERS + '/queryByEntName',
  ),
}

export const fertilizerFilingApi = lookupApi<FertilizerFiling, { category?: string }>(
  FERTILIZER + 'pdtFertilizerPro',
)

/** Registrations and filings in one list. Its searches are remembered apart from those of the two registries. */
const BOTH = PDT_PATH + FERTILIZER + 'pdtFertilizerAssociation'
export const fertilizerAssociationApi = {
  list: get<{ current?: number; size?: number; searchKey?: string }, FertilizerAssociation[]>(
    BOTH + '/list',
    { history: 'pdtFertilizerRegistersAndPro' },
  ),
  thinkList: get<{ searchKey: string }, Suggestion[]>(BOTH + '/link'),
}
