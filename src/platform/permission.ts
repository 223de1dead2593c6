export function openAppSettings() {}
