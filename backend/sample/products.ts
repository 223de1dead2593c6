/*
 * Flattens five sample registries into one product shape, once at load, so that a product here
 * carries the same name, number and company as its registry row; a fertilizer without a regNumber
 * falls back to its tempRegNumber.
 */
import type { Product } from '@/api/product'
import { noProduct } from '@/rules/products'
import { feedApprovals } from './feeds'
import { fertilizerRegisters } from './fertilizers'
import { pesticideRegisters } from './pesticides'
import { varieties } from './seeds'
import { drugApprovals } from './veterinary'

/**
 * The spread of noProduct must come first, or its values would overwrite the four given here. Only
 * the veterinary drugs pass a spec; the others get an empty one.
 */
const product = (name: string, productCode: string, company: string, spec = ''): Product => ({
  ...noProduct,
  name,
  productCode,
  company,
  spec,
})

/** The products that the registers know, by the codes of their law types. */
export const registeredProducts: Record<string, Product[]> = {
  1: varieties.map((one) => product(one.name, one.number, one.company.name)),
  2: pesticideRegisters.map((one) => product(one.pesticideName, one.certificateCode, one.holderName)),
  3: fertilizerRegisters.map((one) => product(one.comName, one.regNumber || one.tempRegNumber, one.entName)),
  4: drugApprovals.map((one) => product(one.tym, one.pzwh, one.qymc, one.gg)),
  5: feedApprovals.map((one) => product(one.pubProdName, one.approvalNumber, one.qyName)),
}
