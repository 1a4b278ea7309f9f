import type { LoadPane } from '../record/entity_details_navigation_bloc'

const load = () => import('./activity_feed')

// The activity feed of a record, opened for different reasons.

export const activityFeed: LoadPane = async () => ({ default: (await load()).AllActivities })
export const recentNotes = activityFeed
export const pendingTasks: LoadPane = async () => ({ default: (await load()).PendingTasks })
export const meetings: LoadPane = async () => ({ default: (await load()).Meetings })
