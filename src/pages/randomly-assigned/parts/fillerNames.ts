/** Made-up names, which roll by before those that were drawn. */
const trades = '种业 农药 肥料 兽药 饲料 种苗 植保 农机 畜牧 农资经营部'.split(' ')
export const objectsNames = '丰禾 绿源 金穗 沃土 田园'
  .split(' ')
  .flatMap((name) => trades.map((trade) => name + trade))

const givenNames = '建国 秀英 志强 海燕 文斌'.split(' ')
export const personsNames = [...'王李张刘赵黄孙马'].flatMap((name) => givenNames.map((given) => name + given))
