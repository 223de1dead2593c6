/** What a page says to a dialog that asks before a step. */
export interface Confirmation {
  delTitle?: string
  delDesc?: string
  delDescMore?: string
  cancelTitle?: string
  sureTitle?: string
  /** False while the page works: confirming then does nothing. */
  btnEnable?: boolean
}

export const deletion = {
  delTitle: '您确定要删除吗？',
  delDesc: '删除后不可恢复，请谨慎操作！',
  delDescMore: '',
  cancelTitle: '取消',
  sureTitle: '确定',
  btnEnable: true,
}

export function confirmationButtons({ cancelTitle, sureTitle, btnEnable }: typeof deletion) {
  return [
    { text: cancelTitle, value: 'cancel' },
    { text: sureTitle, value: 'confirm', main: true, disabled: !btnEnable },
  ]
}
