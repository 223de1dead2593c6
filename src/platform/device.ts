export async function deviceInfo() {
  return { deviceId: 'x', osName: 'android', appWgtVersion: '1.1.33' }
}
export async function installedVersion() {
  return '1.1.33'
}
