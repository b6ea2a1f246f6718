#pragma once
#include <chrono>

#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"

namespace game {

// Displays a button for each cell of the pitch. Tapping a button selects the cell where a match scene is
// played.
class MatchPlayerDebugView : public engine::Component {
public:
    engine::Event<int> GridButtonEvent;  // parameter: the number of the selected cell

    static const engine::Ptr<MatchPlayerDebugView>& Instance() { return instance; }
    static void DebugButtonEnabled(bool enabled);

    // A stopwatch for developers. If `isError` is true, DebugTimeLog logs the seconds since the last call to
    // DebugTimeStart as an error. Otherwise, it does nothing.
    static void DebugTimeStart() { DebugTime = std::chrono::steady_clock::now(); }
    static void DebugTimeLog(const std::string& logName, bool isError);

    void OnClicedDebugMenuEnabled() { DebugButton->SetActive(!DebugButton->ActiveSelf()); }
    void OnCreated() override;

private:
    void CreateGridButtons();

    static inline engine::Ptr<MatchPlayerDebugView> instance;
    static inline std::chrono::steady_clock::time_point DebugTime;
    engine::Ptr<engine::SceneObject> DebugButton;        // contains a button for each cell of the pitch
    engine::Ptr<engine::SceneObject> DebugToggleButton;  // shows and hides DebugButton

    BOOST_DESCRIBE_CLASS(MatchPlayerDebugView, (engine::Component), (OnClicedDebugMenuEnabled), (),
                         (DebugButton, DebugToggleButton))
};

}  // namespace game
