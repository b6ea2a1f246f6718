#pragma once
#include "game/ui/screens/SampleSceneController.h"

namespace game {

// Debug screen for error reports. There is no built-in crash reporter, so the reports are sent as requests to
// the support desk.
class ReportDebugDialog : public SampleSceneController {
public:
    engine::Routine OnStart() override;

    void mailbutton();

private:
    BOOST_DESCRIBE_CLASS(ReportDebugDialog, (SampleSceneController), (mailbutton), (), ())
};

}  // namespace game
