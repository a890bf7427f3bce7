/**
 * The parts of the attendance group that is edited here lie in storage, where the editor of another group, in another tab
 * or further up, may have laid its own meanwhile. On the editor and on the pages that it opens, ours take their place
 * again: when the page shows, when it opens another, and with every change.
 */
import { handOver, readHandOver } from '@/core/hand-over'
import { onPageHide, onPageShow } from '@/screen'
import { layParts, storedParts, type GroupParts } from '@/services/attendance/group-parts'

/** Gives the function that changes parts. An editor brings a name of its own; the pages that it opens find it in storage. */
export function useOwnParts(editor = readHandOver('attendance_group_editor')) {
  let own = storedParts()
  const isLaid = () => readHandOver('attendance_group_editor') === editor

  function change(parts: GroupParts) {
    // Where this waited for an answer, a page above may have changed other parts meanwhile.
    if (isLaid()) own = storedParts()
    own = { ...own, ...parts }
    layParts(own)
    handOver('attendance_group_editor', editor!)
  }

  function claim() {
    if (isLaid()) own = storedParts()
    else change({})
  }
  onPageShow(claim)
  // In a hidden document, another tab is before the user's eyes.
  onPageHide(() => document.hidden || claim())
  return change
}
