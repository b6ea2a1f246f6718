#pragma once
#include <chrono>

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

namespace game {

// Buttons for selecting the cell of the pitch in which a scene is played.
class MatchPlayerDebugView : public engine::Component {
public:
    engine::Event<int> GridButtonEvent;  // receives the number of the cell

    static const engine::Ptr<MatchPlayerDebugView>& Instance() { return instance; }
    static void DebugButtonEnabled(bool enabled);

    // Measures the elapsed real time and logs it as "NAME:SECONDS". Logged as an error, because errors are
    // never filtered out.
    static void DebugTimeStart() { DebugTime = std::chrono::steady_clock::now(); }
    static void DebugTimeLog(const std::string& logName, bool isError);

    void OnClicedDebugMenuEnabled() { DebugButton->SetActive(!DebugButton->ActiveSelf()); }
    void OnCreated() override;

private:
    static inline engine::Ptr<MatchPlayerDebugView> instance;
    static inline std::chrono::steady_clock::time_point DebugTime;
    engine::Ptr<engine::SceneObject> DebugButton, DebugToggleButton;  // cell buttons; button to toggle them

    BOOST_DESCRIBE_CLASS(MatchPlayerDebugView, (engine::Component), (OnClicedDebugMenuEnabled), (),
                         (DebugButton, DebugToggleButton))
};

}  // namespace game
