#pragma once
#include "game/ui/screens/SampleSceneController.h"

namespace game {

// The debug screen for sending error reports. They are sent as requests to the support desk, because the
// client has no built-in crash reporter.
class ReportDebugDialog : public SampleSceneController {
public:
    engine::Routine OnStart() override;

    void mailbutton();

private:
    BOOST_DESCRIBE_CLASS(ReportDebugDialog, (SampleSceneController), (mailbutton), (), ())
};

}  // namespace game
