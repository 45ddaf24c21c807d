import { useServices } from '../../core/useScreen'
import type { DisplayFilters } from './displayFilters'

/** For templates: const { money, decimalsLimitFilter } = useFormats() */
export function useFormats(): DisplayFilters {
  return useServices().displayFilters
}
