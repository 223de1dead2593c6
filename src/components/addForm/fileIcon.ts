const icons = [
  { icon: 'description-o', color: '#d4380d', extensions: /\.pdf$/i },
  { icon: 'notes-o', color: '#2f80d1', extensions: /\.docx?$/i },
  { icon: 'bar-chart-o', color: '#1a8f55', extensions: /\.xlsx?$/i },
  { icon: 'photo-o', color: '#b76a00', extensions: /\.(png|jpe?g)$/i },
]

export function fileIcon(name: string) {
  return icons.find(({ extensions }) => extensions.test(name)) ?? { icon: 'orders-o', color: 'var(--ink-2)' }
}
