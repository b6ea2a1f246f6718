#pragma once
#include "engine/ui/Text.h"

// Debug overlays that can be opened from the debug menu.
namespace game {

// Displays the frame rate, averaged over half a second. Ignores frames during which the game is paused.
class DebugFps : public engine::Component {
public:
    void OnFrame() override;

private:
    static constexpr float Interval = 0.5f;  // seconds between updates of the text

    engine::Ptr<engine::Text> m_Text;
    float m_TimeUntilInterval = Interval, m_TotalFrames = 0, m_FramesDrawn = 0, m_FPS = 0;

    BOOST_DESCRIBE_CLASS(DebugFps, (engine::Component), (), (), (m_Text))
};

// Displays the current and the peak memory usage of the process and of its heap.
class DebugMemoryView : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> m_Text;
    std::int64_t m_UserHeapSize = 0, m_GcTotalMemoy = 0;  // peak usage of the process and of its heap

    BOOST_DESCRIBE_CLASS(DebugMemoryView, (engine::Component), (), (), (m_Text))
};

// Displays the UUID that identifies this device on the game server.
class DebugUUID : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> UUID;

    BOOST_DESCRIBE_CLASS(DebugUUID, (engine::Component), (), (), (UUID))
};

// Displays the address of the current game server.
class DebugServerIP : public engine::Component {
public:
    void ShowServerIP();

private:
    engine::Ptr<engine::Text> IP;

    BOOST_DESCRIBE_CLASS(DebugServerIP, (engine::Component), (), (), (IP))
};

}  // namespace game
