/*
 * Holds only the COMPONENT entry, because the class is plain data.
 */
#include "match_view/maps/audience_regional.h"

#include "engine/scene/component_type.h"

COMPONENT(AudienceRegional);
