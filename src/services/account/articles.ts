/** Tutorials, agreements and what else the service says about itself. */
import { get } from '@/core/http'
import { listAt } from '@/core/paged-list'
import type { ImageList } from '@/services/files'

export interface Article {
  id: number
  name: string
  subtitle: string
  cover?: ImageList | null
  video?: ImageList | null
  public_day: string
  /** Formatted text. */
  content: string
}

export const articlesPage = listAt<Article>('/garment/article/info/page')

export async function getArticle(id: string): Promise<Article | null> {
  return (await get<Article | null>('/garment/article/info/get', { id })).data
}

export interface Agreement {
  title: string
  /** Formatted text. */
  content: string
}

/** An agreement or another text that the back end keeps under a short key. */
export async function getAgreement(sn: string): Promise<Agreement | null> {
  return (await get<Agreement | null>('/protocol/info/get', { sn })).data
}

export interface AboutInfo {
  logo?: ImageList | { url?: string } | string | null
  desc?: string
  business?: string
  feedback?: string
  tel?: string
}

export async function getAbout(): Promise<AboutInfo | null> {
  return (await get<AboutInfo | null>('/index/about')).data
}

/** The address of the first of these files. */
export function firstUrl(files?: AboutInfo['logo']): string | undefined {
  const [file] = [files ?? []].flat()
  return (typeof file === 'string' ? file : file?.url) || undefined
}
