import { expect, test } from './app'

test('the app adds the functions that an old web view lacks, and shows the workbench', async ({
  app,
  page,
}) => {
  await page.addInitScript(() => {
    const newerFunctions: [object, string[]][] = [
      [Object, ['hasOwn']],
      [Promise, ['try', 'any', 'withResolvers']],
      [Array.prototype, ['at', 'findLast', 'toSorted']],
      [String.prototype, ['at', 'replaceAll']],
      [AbortSignal, ['timeout', 'any']],
      [Element.prototype, ['replaceChildren']],
    ]
    for (const [owner, names] of newerFunctions) for (const name of names) Reflect.deleteProperty(owner, name)
  })
  await app.as('13800000001')
  const home = await app.open('pages/index/index')
  await expect(home.getByText('电子邮件').first()).toBeVisible()
})
