#pragma once
#include "game/ui/screens/SampleSceneController.h"

namespace game {

// The developers' screen for reports of troubles. Where no crash reporter is built in, that is the request to
// the support desk.
class ReportDebugDialog : public SampleSceneController {
public:
    engine::Routine OnStart() override;

    void mailbutton();

private:
    BOOST_DESCRIBE_CLASS(ReportDebugDialog, (SampleSceneController), (mailbutton), (), ())
};

}  // namespace game
