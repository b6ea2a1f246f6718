#pragma once
#include "engine/ui/DropDown.h"
#include "game/devtools/viewer/MVModelController.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The panel of the stress test: how many figures a press adds, what body they have, and how many there are.
class StressTestModeController : public engine::Component {
public:
    std::size_t ModelGenerateNum() const;
    BodyType GetBodyType() const { return Bodies[UniformTypeToggleList->GetActive()]; }

    void OnFrame() override;

    // By the place of the toggle.
    static constexpr BodyType Bodies[] = {BodyType::FPLong, BodyType::FPShort, BodyType::GK};

private:
    engine::Ptr<engine::DropDown> GenerateNum;
    engine::Ptr<SwitchSet> UniformTypeToggleList;
    engine::Ptr<engine::Text> DisplayNumText;
    engine::Ptr<MVModelController> ModelController;

    BOOST_DESCRIBE_CLASS(StressTestModeController, (engine::Component), (), (),
                         (GenerateNum, UniformTypeToggleList, DisplayNumText, ModelController))
};

}  // namespace game
