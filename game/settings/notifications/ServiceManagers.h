#pragma once
#include "game/core/Singleton.h"

// Empty implementations of services that this client doesn't use.
namespace game {

// Placeholder for a crash reporter.
class CrashReportManager : public engine::Component {
public:
    static const engine::Ptr<CrashReportManager>& Instance() { return instance; }

    void OnCreated() override {
        if (!instance) instance = engine::Ptr<CrashReportManager>(this);
    }

private:
    static inline engine::Ptr<CrashReportManager> instance;

    BOOST_DESCRIBE_CLASS(CrashReportManager, (engine::Component), (), (), ())
};

class AnalyticsManager : public Singleton<AnalyticsManager> {
    BOOST_DESCRIBE_CLASS(AnalyticsManager, (Singleton<AnalyticsManager>), (), (), ())
};

}  // namespace game
