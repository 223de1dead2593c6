import { collectApi } from '@/api/collect'
import type { DictEntry } from '@/api/user'
import { versionApi } from '@/api/version'
import { answer } from '../server/answer'

/** The values count from 1. */
const entries = (...labels: string[]): DictEntry[] =>
  labels.map((label, i) => ({ label, value: String(i + 1) }))

export const dictionaries: Record<string, DictEntry[]> = {
  sex: entries('男', '女'),
  oa_notify_type: entries('会议通告', '工作通知', '学习资料', '法规更新'),
  equipment_type: entries('基础装备', '取证设备', '应急专用'),
  collect_type: entries('执法头条', '法律法规', '违法行为', '执法课堂', '论坛问题'),
  close_condition: entries('行政处罚决定执行完毕', '不予行政处罚', '案件移送', '终止调查', '其他'),
  decision_type: entries('当事人自动履行', '本机关强制执行', '申请人民法院强制执行', '其他'),
  delivery_type: entries('直接送达', '留置送达', '邮寄送达', '委托送达', '公告送达'),
  case_review_content: entries(
    '执法主体合法，执法人员具备资格',
    '事实清楚，证据确凿充分',
    '适用法律、法规、规章准确，裁量适当',
    '程序合法',
    '未超越法定权限',
    '文书完备、规范',
    '不涉嫌犯罪，无需移送',
    '其他',
  ),
  process_receive_call_type: entries('上级来电', '投诉举报', '业务咨询', '其他'),
  process_post_card_confidential: entries('普通', '内部', '秘密', '机密'),
  // The requests that the writing assistant offers as buttons.
  simple_big_model_bottom: entries('生成案情描述', '补充法律依据', '换一种说法', '精简内容'),
  simple_gear: entries('刺网', '拖网', '地笼', '鱼叉'),
  reconsider_govt: entries('青穗市人民政府', '禾川省农业农村厅'),
  lawsuit_unit: entries('青穗市东篱区人民法院'),
  // The value of this entry is 1, which means yes: the app sends along where an officer signs in.
  login_get_address: entries('获取登录地址'),
}

// In spite of its name, `forumStatus` answers the entries of any dictionary.
answer(versionApi.forumStatus, ({ params }) => dictionaries[params.type] ?? [])
answer(collectApi.listValueByTypeAndLabel, ({ params }) => dictionaries[params.type] ?? [])
