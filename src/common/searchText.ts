/** The one search record of all screens. */
import { reactive } from 'vue'

export interface SearchText {
  /** The text of the search box; screens add further keys. */
  searchObj: { searchField: string; moduleSearch?: string; pageNumber?: string | number }
}

export function searchText(): SearchText {
  return reactive({ searchObj: { searchField: '' } })
}
