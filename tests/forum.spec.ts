import { createCanvas } from '@napi-rs/canvas'
import { forumApi } from '@/api/forum'
import { mailMessageApi, SENT } from '@/api/mailMessage'
import { PUBLISHED } from '@/api/notice'
import { orgPeopleApi } from '@/api/orgPeople'
import { expect, test } from './app'
import { pixel } from './photograph'

/** Stands in each picture behind its pixels, as phones write into a photo where it was taken. */
const PLACE = 'GPS 30.5 104.1'
const picture = (name: string) => ({
  name,
  mimeType: 'image/png',
  buffer: Buffer.concat([pixel, Buffer.from(PLACE)]),
})
const QUESTION = '无人机喷洒的农药怎样抽样？'
const FORBIDDEN_WORDS = '代开发票'
/** The back end takes a picture with this name for an indecent one. */
const INDECENT_PICTURE = '敏感.png'

test('a question is asked, answered, talked about and found again', async ({ app, page }) => {
  await page.clock.install()
  const token = await app.as('13800000001')
  const workbench = await app.open('pages/index/index')
  await workbench.getByRole('button', { name: '论坛' }).click()
  const forum = app.screen('pages/forum/index')

  const card = forum.getByRole('article').filter({ hasText: QUESTION })
  await test.step('an officer asks a question', async () => {
    await forum.getByRole('button', { name: '提问' }).click()

    const asking = app.screen('pages/forum/writeQuestion')
    const publish = asking.getByRole('button', { name: '发布' })
    await publish.click()
    await expect(page.getByText('请完善你的问题')).toBeVisible()
    await asking.getByRole('radio', { name: '农药' }).click()
    await asking.getByPlaceholder('一句话完整的描述').fill(QUESTION)
    await asking.getByPlaceholder('详细说明问题').fill(FORBIDDEN_WORDS)
    await asking.getByRole('button', { name: '上传图片' }).click()
    const chooser = page.waitForEvent('filechooser')
    await page.getByText('从相册选择').click()
    await (await chooser).setFiles([picture('药桶.png'), picture(INDECENT_PICTURE)])
    await expect(page.getByText('您有1张图片存在敏感信息')).toBeVisible()
    await expect(asking.getByRole('button', { name: /^查看第/ })).toHaveCount(1)
    await publish.click()
    await expect(page.getByText('发布失败，内容包含敏感词')).toBeVisible()
    await asking.getByPlaceholder('详细说明问题').fill('田里只剩半桶药液。')
    // The button takes a tap for a double one until 1.5 seconds after the answer.
    await page.clock.runFor(1500)
    await publish.click()
    await expect(card).toContainText('0个回答')
    const search = { current: 1, size: 1, searchKey: QUESTION }
    const [{ questionImg }] = (await app.call(forumApi.questionList, '13800000001', search)).data.content
    const storedPicture = await fetch(`${app.url}/api${questionImg}`, { headers: { token } })
    expect(storedPicture.ok).toBe(true)
    expect(await storedPicture.text()).not.toContain(PLACE)
  })

  await app.as('13800000002')
  await app.open('pages/index/index')
  // The app goes on with the former officer's login until it starts anew.
  await page.reload()

  const question = app.screen('pages/forum/pageDetail/questionDetail')
  await test.step('a colleague answers it', async () => {
    await workbench.getByRole('button', { name: '论坛' }).click()
    await card.click()
    await question.getByRole('button', { name: '查看第1张图片' }).click()
    await expect(app.screen('pages/forum/pageDetail/photoMax').getByRole('heading')).toHaveText('1/1')
    await page.goBack()
    await question.getByRole('button', { name: '关注问题' }).click()
    await expect(question.getByText('1个关注')).toBeVisible()
    await question.getByRole('button', { name: '写回答' }).click()
    const answering = app.screen('pages/forum/writeAnswer')
    await answering.getByRole('textbox').fill('从药桶里取三份，当场封样。')
    await answering.getByRole('button', { name: '发布' }).click()
    await expect(question.getByText('全部回答（1）')).toBeVisible()
    await expect(question.getByRole('button', { name: '我的回答' })).toBeVisible()
  })

  const answer = question.getByRole('article')
  await test.step('the asker finds the answer, likes and accepts it', async () => {
    await app.as('13800000001')
    await app.open('pages/forum/indexSearch')
    await page.reload()
    const search = app.screen('pages/forum/indexSearch')
    await search.getByPlaceholder('问题标题').fill('无人机')
    await search.getByRole('button', { name: '搜索', exact: true }).click()
    await expect(search.getByRole('heading', { name: '动态-我的提问' })).toBeVisible()
    await search.getByRole('article').filter({ hasText: QUESTION }).first().click()
    // The forum shows the names of others with a star in the middle.
    await expect(answer).toContainText('周*禾')
    await app.fault(forumApi.sureThumb, 500, { times: 1 })
    await answer.getByRole('button', { name: '点赞' }).click()
    await expect(page.getByText('服务器异常')).toBeVisible()
    await expect(answer.getByRole('button', { name: '点赞' })).toHaveText('点赞')
    await answer.getByRole('button', { name: '点赞' }).click()
    await expect(answer.getByRole('button', { name: '点赞' })).toHaveText('1')
    await answer.getByRole('button', { name: '采纳' }).click()
    await expect(answer.getByRole('button', { name: '采纳' })).toHaveAttribute('aria-pressed', 'true')
  })

  await test.step('the asker talks about the answer', async () => {
    await answer.click()
    const detail = app.screen('pages/forum/pageDetail/answerDetail')
    await detail.getByRole('button', { name: '评论一句' }).click()
    const composer = detail.getByRole('dialog', { name: '评论一句' })
    await composer.getByRole('textbox').fill('明白了，谢谢。')
    await page.goBack()
    await expect(composer).toBeHidden()
    await detail.getByRole('button', { name: '评论一句' }).click()
    await expect(composer.getByRole('textbox')).toHaveValue('明白了，谢谢。')
    await composer.getByRole('button', { name: '发布' }).click()
    await detail.getByText('明白了，谢谢。').click()
    const replies = app.screen('pages/forum/pageDetail/replyDetail')
    await replies.getByRole('button', { name: '回复 陈立农' }).click()
    await replies.getByRole('dialog').getByRole('textbox').fill('封条记得签字。')
    await replies.getByRole('dialog').getByRole('button', { name: '发布' }).click()
    await expect(replies.getByText('回复（1）')).toBeVisible()
    await page.goBack()
    await expect(detail.getByText('评论（1）')).toBeVisible()
  })
})

test('the text of a long screenshot stays readable in the forum', async ({ app, page }) => {
  await app.as('13800000001')
  const asking = await app.open('pages/forum/writeQuestion')
  await asking.getByRole('button', { name: '上传图片' }).tap()
  const chooser = page.waitForEvent('filechooser')
  await page.getByText('从相册选择').tap()
  const buffer = createCanvas(1080, 14000).toBuffer('image/png')
  await (await chooser).setFiles({ name: '长截图.png', mimeType: 'image/png', buffer })
  await asking.getByRole('button', { name: '查看第1张图片' }).tap()
  const picture = app.screen('pages/forum/pageDetail/photoMax').locator('img')
  await expect
    .poll(() => picture.evaluate((image: HTMLImageElement) => image.naturalWidth))
    .toBeGreaterThan(500)
})

test('replies that colleagues add push none of the shown ones out of the list', async ({ app, page }) => {
  const [me, colleague] = ['13800000001', '13800000002']
  await app.call(forumApi.takeComment, me, { commentContent: '大家怎么看？', answerId: '2' })
  const comments = await app.call(forumApi.commentPage, me, { current: 1, size: 10, answerId: '2' })
  const [{ commentId }] = comments.data.records
  const reply = (officer: string, commentContent: string) =>
    app.call(forumApi.takeComment, officer, { commentContent, parentCommentId: commentId })
  for (let i = 1; i <= 10; i++) await reply(me, `第${i}条`)
  await app.as(me)
  const replies = await app.open('pages/forum/pageDetail/replyDetail', { commentId })
  const rows = replies.locator('.paged-row')
  await expect(rows).toHaveCount(10)
  for (const text of ['同意', '附议']) await reply(colleague, text)
  // After a deletion the page reads the latest 10 replies again, only to bring the shown ones up to date: it adds none.
  // Two of the 10 are the colleague's, so one of the 9 shown replies is missing there. It must stay in the list.
  await rows.first().getByRole('button', { name: '删除' }).click()
  await page.getByRole('button', { name: '确定' }).click()
  await expect(replies.getByText('回复（11）')).toBeVisible()
  await expect(rows).toHaveCount(9)
})

test("a picture or attachment must lie in the store of files, because its reader's app loads it with his login", async ({
  app,
}) => {
  const me = '13800000001'
  for (const files of ['/community-server/app/forumQuestion/deleteQuestion?questionId=2', '/etc/passwd']) {
    const question = { questionTitle: '看图', questionContent: '', questionImg: files }
    const mailDTO = { title: '看图', content: '', files, overview: '' }
    const notice = { title: '看图', type: '2', status: PUBLISHED, notifyRecordIds: '2', files }
    expect(await app.call(forumApi.takeQuestion, me, question)).toMatchObject({ msg: '图片地址有误' })
    expect(
      await app.call(mailMessageApi.saveMail, me, { id: '', mailDTO, receiverIds: '2', status: SENT }),
    ).toMatchObject({ msg: '附件地址有误' })
    expect(await app.call(orgPeopleApi.save, me, notice)).toMatchObject({ msg: '附件地址有误' })
  }
})

test('an officer invites a colleague, and tidies his lists of invitations and followed questions', async ({
  app,
  page,
}) => {
  await app.as('13800000001')

  await test.step('the invitation counts as unread until the colleague opens the question', async () => {
    const invited = '13800000009'
    const unreadCount = async () =>
      (await app.call(mailMessageApi.messageUnreadAll, invited, undefined)).data.forum
    const question = await app.open('pages/forum/pageDetail/questionDetail', { questionId: '2' })
    await question.getByRole('button', { name: '邀请回答' }).click()
    const experts = app.screen('pages/forum/pageDetail/inviteAnswer')
    await experts.getByPlaceholder('姓名/所属机构').fill('杨麦')
    await expect(experts.getByRole('article')).toHaveCount(1)
    // The colleague has read the question before, which must make no difference.
    await app.call(forumApi.questionDetailPage, invited, { questionId: '2' })
    await experts.getByRole('button', { name: '邀请杨麦生' }).click()
    await expect(page.getByText('邀请成功')).toBeVisible()
    await expect(experts.getByRole('article')).toHaveCount(0)
    expect(await unreadCount()).toBe(1)
    await app.call(forumApi.questionDetailPage, invited, { questionId: '2' })
    expect(await unreadCount()).toBe(0)
  })

  const workbench = await app.open('pages/index/index')
  await workbench.getByRole('button', { name: '论坛' }).click()
  const forum = app.screen('pages/forum/index')
  await forum.getByRole('tab', { name: '动态' }).click()
  // One of his own questions still waits for its review.
  await expect(forum.getByText('审核尚未通过')).toBeVisible()

  await test.step('he declines an invitation', async () => {
    await forum.getByRole('tab', { name: '我的邀请' }).click()
    const invitation = forum.getByRole('article').filter({ hasText: '等4个人' })
    await invitation.getByRole('button', { name: '谢绝邀请' }).click()
    await page.getByRole('button', { name: '确定' }).click()
    await expect(invitation).toHaveCount(0)
  })

  await test.step('he unfollows a question that a colleague deletes while it is in the list', async () => {
    await forum.getByRole('tab', { name: '我的关注' }).click()
    const deletedQuestion = forum.getByRole('article').filter({ hasText: '农药标签上的登记证号查不到' })
    await expect(deletedQuestion).toBeVisible()
    await app.call(forumApi.delQuestion, '13800000002', { questionId: '1' })
    await deletedQuestion.click()
    await expect(page.getByText('该提问已被删除')).toBeVisible()
    await expect(deletedQuestion).toContainText('已删除')
    await deletedQuestion.getByRole('button', { name: '取消关注' }).click()
    await expect(deletedQuestion.getByRole('button', { name: '关注问题' })).toBeVisible()
  })
})

test('the list of followed questions shows a new one even if the officer has just unfollowed another', async ({
  app,
}) => {
  const me = '13800000001'
  const ask = (questionTitle: string) =>
    app.call(forumApi.takeQuestion, me, { questionTitle, questionContent: '', questionImg: '' })
  await ask('封条破了怎么办？')
  await ask('样品放多久？')
  const { content } = (await app.call(forumApi.questionList, me, { current: 1, size: 2, searchKey: '' })).data
  const [unfollowed, newlyFollowed] = content
  await app.call(forumApi.payAttention, me, { questionId: unfollowed.questionId })

  await app.as(me)
  const workbench = await app.open('pages/index/index')
  await workbench.getByRole('button', { name: '论坛' }).click()
  const forum = app.screen('pages/forum/index')
  await forum.getByRole('tab', { name: '动态' }).click()
  await forum.getByRole('tab', { name: '我的关注' }).click()
  const followed = (title: string) => forum.getByRole('article').filter({ hasText: title })
  await followed(unfollowed.questionTitle).getByRole('button', { name: '取消关注' }).click()
  await expect(followed(unfollowed.questionTitle).getByRole('button', { name: '关注问题' })).toBeVisible()
  await app.call(forumApi.payAttention, me, { questionId: newlyFollowed.questionId })
  await forum.getByRole('tab', { name: '我的提问' }).click()
  await forum.getByRole('tab', { name: '我的关注' }).click()
  await expect(followed(newlyFollowed.questionTitle)).toBeVisible()
})
