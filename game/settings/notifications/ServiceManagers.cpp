/*
 * Registers the placeholder components for crash reports and analytics with the engine.
 */
#include "game/settings/notifications/ServiceManagers.h"

#include "engine/core/Register.h"

namespace game {

REGISTER_COMPONENT(CrashReportManager)
REGISTER_COMPONENT(AnalyticsManager)

}  // namespace game
