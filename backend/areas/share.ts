import QRCode from 'qrcode'
import { addRoutes } from '../server/routes'
import { sendPage } from '../server/standIn'

/** The page from which colleagues get the app, and the code that leads there. */
addRoutes((app) => {
  app.get('/shareApp/index.html', (_, reply) =>
    sendPage(reply, '下载应用（模拟）', '<p><a href="/">在浏览器中打开</a></p>'),
  )
  app.get('/shareApp/code.png', async (request, reply) => {
    const address = `${request.protocol}://${request.host}/shareApp/index.html`
    return reply.type('image/png').send(await QRCode.toBuffer(address))
  })
})
