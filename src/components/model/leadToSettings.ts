import { ask } from '@/components/dialog/prompts'
import { openLocationSettings } from '@/platform/location'
import { goPhoneSet } from '@/platform/permission'

const choices = { cancel: '不允许', confirm: '去设置' }

/** After a permission was refused for good: leads the officer to the app's settings, if he agrees. */
export async function leadToAppSettings(title?: string, desc?: string) {
  const agreed = await ask({
    title: title || '权限申请',
    message: desc || '为正常使用该功能，请前往系统“应用设置-管理”中允许访问',
    ...choices,
  })
  if (agreed) goPhoneSet()
}

/** While the phone's location service is off: leads the officer to its settings. Answers whether he agreed. */
export async function leadToLocationSettings() {
  const agreed = await ask({
    title: '定位服务申请',
    message: '为正常使用该功能，请前往系统“定位服务-访问我的位置信息”中允许访问',
    ...choices,
  })
  if (agreed) openLocationSettings()
  return agreed
}
