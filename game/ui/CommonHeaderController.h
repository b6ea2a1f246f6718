#pragma once
#include <string>

#include "engine/core/Action.h"
#include "game/core/Singleton.h"

namespace game {

// The header, footer and side menu above every screen.
class CommonHeaderController : public Singleton<CommonHeaderController> {
public:
    static constexpr float HeaderH = 64, FooterH = 68;

    engine::Ptr<engine::SceneObject> HeaderObject;
    engine::Action<> OnCheckTransition;  // a screen's veto before the player leaves; cleared by the screen

    bool InAnimation() const { return false; }
    void CloseMenuButton() {}
    void SetActiveHeader(bool active) {
        if (HeaderObject) HeaderObject->SetActive(active);
    }

    // The player's vitality, as the header shows it.
    int NowVitality = 0, MaxVitality = 0;
    std::string MaxVitalityTime;
    void UpdateHeaderDate();  // takes it over from the player's data

    BOOST_DESCRIBE_CLASS(CommonHeaderController, (Singleton<CommonHeaderController>), (HeaderObject), (), ())
};

}  // namespace game
