import { useServices } from '../../app/useScreen'
import type { DisplayFilters } from './displayFilters'

/** For templates: const { money, decimalsLimitFilter } = useFormats() */
export function useFormats(): DisplayFilters {
  return useServices().displayFilters
}
