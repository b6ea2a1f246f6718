#pragma once
#include "engine/ui/Text.h"

// The figures that the debug menu lays over the screen.
namespace game {

// Frames a second, the mean of half a second. Frames in which the game's time stands still don't count.
class DebugFps : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> m_Text;
    float m_TimeUntilInterval = 0.5f, m_TotalFrames = 0, m_FramesDrawn = 0, m_FPS = 0;

    BOOST_DESCRIBE_CLASS(DebugFps, (engine::Component), (), (), (m_Text))
};

// What the program holds now, and the most that it has held.
class DebugMemoryView : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> m_Text;
    std::int64_t m_UserHeapSize = 0;

    BOOST_DESCRIBE_CLASS(DebugMemoryView, (engine::Component), (), (), (m_Text))
};

}  // namespace game
