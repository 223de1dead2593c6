/*
 * Builds a small forum from tables of tuples, which four functions turn into linked records. A
 * record's id is its row's position counted from 1, and the tables refer to each other by these
 * numbers, so a row put in anywhere but at the end shifts the links behind it. Every call makes
 * new arrays and objects.
 */
import { APPROVED, REFUSED, WAITING_FOR_REVIEW } from '@/api/forum'
import type { Answer, Comment, Invitation, Question } from '../areas/forum'
import { drawPicture } from '../documents/pictures'
import { lazyFile } from '../server/files'

/**
 * A row's position also sets when the question was asked. A row without a state counts as
 * approved; one that sets a state must give a picture list first, even an empty one.
 */
const questionTexts: [
  plateId: string,
  title: string,
  text: string,
  askerId: string,
  pictures?: string[],
  examineState?: number,
][] = [
  [
    '102',
    '农药标签上的登记证号查不到，怎么处理？',
    '今天在一家农资店检查，一款除草剂标签上的登记证号在登记系统里查不到，包装上的厂名也不存在。店主说是上家业务员送来的样品，还没有卖。请问这种情况按假农药处理，还是按未取得登记证处理？',
    '2',
    ['标签正面', '标签背面', '货架', '进货单'],
  ],
  ['101', '种子包装没有二维码能不能当场处罚？', '散装玉米种子，袋上只有品种名。', '1', ['玉米种子袋']],
  ['104', '兽药经营台账缺了三个月，先责令改正吗？', '店主称换了电脑，记录丢了。', '9'],
  ['109', '渔政船夜间巡查时怎样固定电鱼证据？', '光线很差，照片看不清，大家一般怎么拍？', '10'],
  ['103', '肥料抽检不合格，生产企业在外省怎么移送？', '', '5'],
  ['102', '禁用农药的最新名录在哪里查？', '', '12'],
  ['107', '合格证开具后能否补开？', '合作社昨天卖出的一批黄瓜没有开合格证。', '14'],
  ['108', '拖拉机未年检上路，农机部门能否扣留？', '', '2'],
  ['110', '外省调入的苗木没有检疫证书怎么办？', '苗木已经栽下。', '9'],
  ['106', '私屠乱宰的生猪产品如何先行登记保存？', '现场没有冷库。', '15'],
  ['105', '自配饲料对外销售算不算无证生产？', '', '13'],
  ['101', '品种审定公告撤销后库存种子还能卖吗？', '门店还有两百多公斤。', '10'],
  ['102', '网上卖农药的店没有经营许可证，归谁管？', '', '1', [], WAITING_FOR_REVIEW],
  ['102', '加微信咨询执法证办理', '', '1', [], REFUSED],
]

/** `question` counts from 1. */
const answerTexts: [
  question: number,
  userId: string,
  text: string,
  accepted?: boolean,
  pictures?: string[],
][] = [
  [
    1,
    '9',
    '未取得农药登记证的农药按假农药处理，依据《农药管理条例》第四十四条。先拍清楚标签，再查进货渠道。',
    true,
    ['条例原文'],
  ],
  [1, '10', '样品也要登记保存，注意把业务员的联系方式问到。'],
  [1, '1', '我们上个月办过一件类似的，案卷可以借给你看。'],
  [2, '2', '先核对是不是拆包销售，拆包销售应当有原包装备查。'],
  [2, '10', '没有标签或者标签内容不符合规定的，适用《种子法》第七十九条。'],
  [3, '1', '先责令改正，拒不改正的再处罚。'],
  [4, '5', '用执法记录仪的红外模式，同时把定位打开。'],
]

/** `answer` and `parent` count from 1. */
const commentTexts: [answer: number, userId: string, text: string, parent?: number][] = [
  [1, '2', '谢谢，已经按这个思路立案了。'],
  [1, '1', '进货渠道查到外省时，记得发协查函。'],
  [1, '10', '标签背面也要拍，批号常在那里。'],
  [1, '5', '说得很清楚。'],
  [1, '9', '协查函的样式在文书模板里有。', 2],
  [1, '1', '找到了，多谢。', 5],
  [1, '2', '我也用得上。', 2],
  [1, '10', '注意盖章。', 2],
  [3, '2', '好的，明天去找你。'],
]

/** `question` counts from 1. */
const invitationTexts: [question: number, invitedId: string, inviterIds: string[]][] = [
  [4, '1', ['10']],
  [9, '1', ['9', '2', '5', '10']],
  [3, '2', ['9']],
]

/**
 * Later rows are older: row 0 gives 2026-12-20 10:10:00 and row 13 gives 2026-12-07 10:23:00. From
 * row 20 on the day would be 00 or less.
 */
const askedAt = (i: number) => `2026-12-${String(20 - i).padStart(2, '0')} 10:${String(10 + i)}:00`
const colours = ['#3c7a57', '#8a6d3b', '#35607f', '#7a4b6a']
export const FOLDER = 'community-server/forum'
/**
 * Joins the results for all names with commas, so no names give an empty string. Drawing sits in a
 * callback handed to `lazyFile`. The fifth picture takes the first colour again.
 */
const pictures = (folder: string, names: string[] = []) =>
  names
    .map((name, i) =>
      lazyFile(`${FOLDER}/${folder}-${i + 1}.png`, `${name}.png`, () =>
        drawPicture(name, colours[i % colours.length], 480, 360),
      ),
    )
    .join()

/**
 * The slices vary the counts: row 3 keeps four of seven readers and one of four followers.
 * Questions that are not approved get neither.
 */
export const questions = (): Question[] =>
  questionTexts.map(([plateId, title, content, userId, names, examineState = APPROVED], i) => ({
    id: String(i + 1),
    plateId,
    title,
    content,
    img: pictures(`question${i + 1}`, names),
    userId,
    time: askedAt(i),
    examineState,
    readers: examineState === APPROVED ? ['1', '2', '5', '9', '10', '12', '13'].slice(i % 5) : [],
    followers: examineState === APPROVED ? ['1', '9', '10', '2'].slice(i % 4) : [],
  }))

/**
 * The hour has room for one digit, so the times hold for nine answers at most. The fourth answer
 * gets no likes, as its slice starts at 3.
 */
export const answers = (): Answer[] =>
  answerTexts.map(([question, userId, content, accepted = false, names], i) => ({
    id: String(i + 1),
    questionId: String(question),
    content,
    img: pictures(`answer${i + 1}`, names),
    userId,
    time: `2026-12-21 0${i + 1}:20:00`,
    accepted,
    likes: ['2', '5', '13'].slice(i % 4),
  }))

/**
 * Replies can nest: comment 6 answers 5, which answers 2. The hour is 1 followed by the index,
 * which works for ten rows.
 */
export const comments = (): Comment[] =>
  commentTexts.map(([answer, userId, content, parent], i) => ({
    id: String(i + 1),
    answerId: String(answer),
    parentId: parent ? String(parent) : undefined,
    content,
    userId,
    time: `2026-12-21 1${i}:05:00`,
    likes: i % 3 ? [] : ['9'],
  }))

/**
 * One record for each inviter: the row for question 9 becomes four, from `9-1-9` to `9-1-10`. Ids
 * stay unique while no inviter repeats for the same question and user.
 */
export const invitations = (): Invitation[] =>
  invitationTexts.flatMap(([question, userId, inviters]) =>
    inviters.map((inviterId) => ({
      id: `${question}-${userId}-${inviterId}`,
      questionId: String(question),
      userId,
      inviterId,
      time: '2026-12-21 08:30:00',
    })),
  )
