#pragma once
#include <chrono>

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

namespace game {

// A button for each cell of the pitch, for tools that play scenes there.
class MatchPlayerDebugView : public engine::Component {
public:
    engine::Event<int> GridButtonEvent;  // a cell

    static const engine::Ptr<MatchPlayerDebugView>& Instance() { return instance; }
    static void DebugButtonEnabled(bool enabled);

    // How long something takes, in real time: an error line "NAME:SECONDS", which the log never leaves out.
    static void DebugTimeStart() { DebugTime = std::chrono::steady_clock::now(); }
    static void DebugTimeLog(const std::string& logName, bool isError);

    void OnClicedDebugMenuEnabled() { DebugButton->SetActive(!DebugButton->ActiveSelf()); }
    void OnCreated() override;

private:
    static inline engine::Ptr<MatchPlayerDebugView> instance;
    static inline std::chrono::steady_clock::time_point DebugTime;
    engine::Ptr<engine::SceneObject> DebugButton, DebugToggleButton;  // the cells; what shows and hides them

    BOOST_DESCRIBE_CLASS(MatchPlayerDebugView, (engine::Component), (OnClicedDebugMenuEnabled), (),
                         (DebugButton, DebugToggleButton))
};

}  // namespace game
