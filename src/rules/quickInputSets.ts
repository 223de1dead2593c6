/**
 * The numbers under which back ends keep the chips for quick input. Each set has the texts that often stand in what
 * officers search for in one look-up.
 */
export const quickInputSets = {
  pollutionFreeProducts: 1,
  greenFood: 3,
  seedVarieties: 4,
  seedImports: 5,
  seedLicences: 7,
  seedDealers: 8,
  withdrawnSeedVarieties: 9,
  pesticides: 10,
  pesticideMakers: 11,
  pesticideDealers: 12,
  veterinaryDrugMakers: 14,
  veterinaryDrugs: 15,
  importedVeterinaryDrugs: 16,
  newVeterinaryDrugs: 17,
  importedBatches: 18,
  domesticBatches: 19,
  sampledChemicalDrugs: 20,
  sampledCrudeDrugs: 21,
  clinicalTrials: 22,
  veterinaryDrugStandards: 23,
  veterinaryDrugInserts: 24,
  veterinaryDrugDealers: 26,
  importedFeeds: 27,
  feedMakers: 28,
  feeds: 29,
  filedFeeds: 30,
  fertilizers: 31,
  filedFertilizers: 32,
  breedingAnimals: 33,
  makerStockOut: 36,
  makerStockIn: 37,
  makerStockReturned: 38,
  dealerStockOut: 39,
  dealerStockIn: 40,
  fertilizersAndFilings: 41,
}

export type QuickInputSet = keyof typeof quickInputSets
