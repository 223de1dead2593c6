import type { FertilizerEnterprise, FertilizerFiling, FertilizerRegister } from '@/api/license/fertilizer'
import { creditCode, scatteredDay, pick, serial, rowsAtLeast, times, YEAR } from './tools'

/**
 * The registries of fertilisers agree with each other: the same companies register and file products. Conditions on `i`
 * vary the records: as in real registries, some fields are empty, some papers have expired, and some names have unusual
 * signs.
 *
 * Fields that are 0 in every record, such as `isExpire`, are set by the back end when it answers a record.
 */

const companies = [
  '青穗沃土肥业有限公司',
  '禾川绿肥生物科技股份有限公司',
  '麦溪有机肥料厂',
  '白溪水溶肥（特种）有限公司',
  '临禾微生物菌剂有限责任公司',
  '金垭腐植酸科技有限公司',
  '芦洲海藻肥A&B有限公司',
]

/** The companies on file. */
export const fertilizerEnterprises: FertilizerEnterprise[] = companies.slice(0, -1).map((entName, i) => ({
  entName,
  creditCode: i === 4 ? '' : creditCode(600 + i),
  username: pick(['高田亩', '罗新谷', '范桑梓', '石耕野'], i),
  address: i === 2 ? '' : `禾川省青穗市东篱区肥源路${i + 1}号`,
}))

const products = [
  '大量元素水溶肥料',
  '含氨基酸水溶肥料',
  '生物有机肥',
  '复合微生物肥料',
  '含腐植酸水溶肥料',
  '土壤调理剂',
]

export const fertilizerRegisters: FertilizerRegister[] = times(rowsAtLeast(48), (i) => {
  // Registrations hold for five years. Some expired a year ago.
  const yearsLeft = i % 6 === 4 ? -1 : 1 + (i % 4)
  const year = YEAR + yearsLeft - 5
  return {
    pdtFertilizerRegistersId: String(1501 + i),
    tempRegNumber: i % 5 === 2 ? `农肥（${year}）临字${serial(i + 1)}号` : '',
    regNumber: i % 5 === 2 ? '' : `农肥（${year}）准字${serial(i + 1)}号`,
    comName: pick(products, i),
    name: i % 3 ? `${pick(['沃多', '绿满', '根旺'], i)}牌` : '',
    staNumber: i % 4 ? `NY ${1100 + i}-${year}` : '',
    proForm: pick(['水剂', '粉剂', '颗粒'], i),
    entName: pick(companies, i),
    legalPerson: pick(['高田亩', '罗新谷', '范桑梓'], i),
    phone: i % 4 ? `0690-66${serial(i * 31 + 1000)}` : '',
    addressZip: `禾川省青穗市东篱区肥源路${i + 1}号 690100`,
    regIndex: 'N+P2O5+K2O≥50.0%；Zn+B：0.2%-3.0%',
    bactName: i % 6 === 3 ? '枯草芽孢杆菌' : '',
    fixRange: '蔬菜、果树、水稻',
    sendAt: scatteredDay(yearsLeft - 5, i, '-'),
    expiredAt: scatteredDay(yearsLeft, i, '-'),
    dataLink: i % 4 ? `https://fertilizers.example/notice?no=${i}&y=${year}` : '',
    remark: '',
    // The registry works both out when it answers: whether the paper has expired, and whether its company is on file.
    isExpire: 0,
    linkSupervises: 0,
  }
})

export const fertilizerFilings: FertilizerFiling[] = times(rowsAtLeast(50), (i) => ({
  pdtFertilizerProId: String(1701 + i),
  category: pick(['B', 'A', 'B', 'C', ''], i),
  generalName: pick(['有机肥料', '复混肥料', '掺混肥料', '尿素', '过磷酸钙'], i),
  recordNumber: i % 17 === 16 ? '' : `禾农肥备（${YEAR - (i % 4)}）${serial(i + 1)}`,
  recordTime: scatteredDay(-(i % 4), i, '-'),
  proCommon: pick(['颗粒', '粉状'], i),
  companyName: i % 13 === 12 ? ' ' : pick(companies, i + 2),
  support: '有机质≥30%，总养分≥4.0%',
  properCrop: i % 3 ? '各种作物' : '',
  linkSupervises: 0,
}))
