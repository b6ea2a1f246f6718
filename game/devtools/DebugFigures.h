#pragma once
#include "engine/ui/Text.h"

// Debug overlays that can be opened from the debug menu.
namespace game {

// Frames per second, averaged over half a second. Frames during which the game is paused aren't counted.
class DebugFps : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> m_Text;
    float m_TimeUntilInterval = 0.5f, m_TotalFrames = 0, m_FramesDrawn = 0, m_FPS = 0;

    BOOST_DESCRIBE_CLASS(DebugFps, (engine::Component), (), (), (m_Text))
};

// Memory usage of the process and of its heap, with the peak values.
class DebugMemoryView : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> m_Text;
    std::int64_t m_UserHeapSize = 0, m_GcTotalMemoy = 0;

    BOOST_DESCRIBE_CLASS(DebugMemoryView, (engine::Component), (), (), (m_Text))
};

// Identifier of this device on the game server.
class DebugUUID : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> UUID;

    BOOST_DESCRIBE_CLASS(DebugUUID, (engine::Component), (), (), (UUID))
};

// Address of the current game server.
class DebugServerIP : public engine::Component {
public:
    void ShowServerIP();

private:
    engine::Ptr<engine::Text> IP;

    BOOST_DESCRIBE_CLASS(DebugServerIP, (engine::Component), (), (), (IP))
};

}  // namespace game
