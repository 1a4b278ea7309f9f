import type { LoadPane } from '../record/entity_details_navigation_bloc'

export const conversations: LoadPane = () => import('./conversations')
