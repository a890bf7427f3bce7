/** Some lists answer with their rows alone, others with a record that has them under one of two names. */
export type Listed<Row> =
  (Row[] & { total?: undefined }) | { rows?: Row[] | null; records?: Row[] | null; total?: number } | null

export function rowsIn<Row>(data?: Listed<Row>): Row[] {
  return (Array.isArray(data) ? data : (data?.rows ?? data?.records)) ?? []
}
