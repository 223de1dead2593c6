import { readFileSync } from 'node:fs'
import { equipmentApi, type EquipmentRecord } from '@/api/equipment'
import { drawPicture } from '../documents/pictures'
import { answer, num, page, refuse, suggestions } from '../server/answer'
import { lazyFile } from '../server/files'
import { shareSearchesAmongOfficers } from '../server/history'

shareSearchesAmongOfficers('equipment', { examples: [] })

interface Equipment extends EquipmentRecord {
  /** 1 basic, 2 for evidence, 3 for emergencies. */
  type: number
}

/** The sample equipment, a line for each type. */
const names = [
  '执法服装 执法标志标识 执法车辆 移动执法终端 便携式打印机 车载办公箱 执法公文包 对讲机 卫星定位仪 防护手套 雨衣雨靴 应急照明灯',
  '执法记录仪 高清照相机 录音笔 无人机 种子净度工作台 农药残留速测仪 兽药快检箱 样品封存箱 便携冰箱 电子天平 激光测距仪 现场勘查箱',
  '防化服 正压呼吸器 急救箱 消毒喷雾器 警戒带 应急帐篷 救生衣 便携发电机',
]
const colours = ['#2f80d1', '#1a8f55', '#b76a00']
const clip = new URL('../sample/media/demo.mp4', import.meta.url)

/** Two pictures. Some equipment also has a film, which is followed by the picture that stands for it in lists. */
function sampleFiles(name: string, index: number, type: number) {
  const picture = (number: number) =>
    lazyFile(`equipment/${type}-${index}-${number}.png`, `${name}${number}.png`, () =>
      drawPicture(name, colours[type - 1], 640, 480),
    )
  const pictures = [picture(1), picture(2)]
  if (index % 4 !== 1) return pictures.join()
  const film = lazyFile(`equipment/${type}-${index}.mp4`, `${name}.mp4`, () => readFileSync(clip))
  return [film, picture(0), ...pictures].join()
}

const equipment: Equipment[] = names.flatMap((text, typeIndex) =>
  text.split(' ').map((name, index) => ({
    id: String((typeIndex + 1) * 100 + index + 1),
    type: typeIndex + 1,
    equipmentName: name,
    equipmentBriefIntroduce: `${name}，符合农业综合行政执法装备配备标准`,
    salesCount: 320 - index * 17 + typeIndex * 5,
    files: sampleFiles(name, index, typeIndex + 1),
    equipmentIntroduce: `<h3>${name}</h3><p>配备对象：县级以上农业综合行政执法机构。</p><ul><li>使用前检查外观与电量。</li><li>使用后登记并归还。</li></ul>`,
  })),
)

const search = (key = '') => equipment.filter((one) => one.equipmentName.includes(key.trim()))
/** A row of a list, without the long text. */
const row = ({ equipmentIntroduce: _, ...one }: Equipment): EquipmentRecord => one

answer(equipmentApi.getEquipmentList, ({ params }) => {
  const matches = search(params.equipmentName).filter((one) => one.type === num(params.equipmentType))
  return page(matches, params, row)
})
answer(equipmentApi.getSearchEquipment, ({ params }) =>
  suggestions(search(params.searchKey).map((one) => one.equipmentName)),
)
answer(equipmentApi.getSearchEquipmentList, ({ params }) => {
  const matches = search(params.searchKey)
  if (!matches.length) return {}
  const group = (type: number) => page(matches.filter((one) => one.type === type).map(row), { size: 3 })
  return { basePage: group(1), obtainEvidencePage: group(2), meetAnEmergencyPage: group(3) }
})
answer(
  equipmentApi.getEquipmentDetail,
  ({ params }) => equipment.find(({ id }) => id === params.id) ?? refuse('装备不存在'),
)
