#pragma once
#include "engine/ui/DropDown.h"
#include "game/devtools/viewer/MVModelController.h"
#include "game/ui/widgets/SwitchSet.h"

namespace game {

// The control panel of the model viewer's stress test. Selects the number and the body type of the
// footballers to add, and displays the current total.
class StressTestModeController : public engine::Component {
public:
    std::size_t ModelGenerateNum() const;
    BodyType GetBodyType() const { return Bodies[UniformTypeToggleList->GetActive()]; }

    void OnFrame() override;

    // The body types in the order of the toggles.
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
