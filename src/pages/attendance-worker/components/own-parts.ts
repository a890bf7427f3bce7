/**
 * The parts of the attendance group that is edited here lie in storage, where the editor of another group, in another tab
 * or further up, may have laid its own meanwhile. On the editor and on the pages that it opens, ours take their place
 * again as soon as the page shows.
 */
import { handOver, readHandOver } from '@/core/hand-over'
import { onPageHide, onPageShow } from '@/screen'
import { layParts, storedParts, type GroupParts } from '@/services/attendance/group-parts'

/** An editor gives itself a name. The pages that it opens find that in storage. */
export function useOwnParts(editor = readHandOver('attendance_group_editor')) {
  let own = storedParts()
  const areOurs = () => readHandOver('attendance_group_editor') === editor

  function lay(parts: GroupParts) {
    own = parts
    layParts(parts)
    handOver('attendance_group_editor', editor!)
  }
  onPageHide(() => areOurs() && (own = storedParts()))
  onPageShow(() => areOurs() || lay(own))
  return lay
}
