/** The services behind the back end's one host; every operation's path begins with one of them. */
export const SYS_PATH = '/system-server'
export const AUTH_PATH = '/auth-server'
export const FLOW_PATH = '/flowable-server'
export const FILE_PATH = '/file-server'
export const PDT_PATH = '/pdt-server'
export const COMMUNITY_PATH = '/community-server'
export const LAW_PATH = '/agri-law-server'
