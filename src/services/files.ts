/** A picture or file that has been uploaded. */
export interface UploadedImage {
  url: string
  path?: string
}

export type ImageList = UploadedImage[]
