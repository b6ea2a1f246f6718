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

// What the program holds now, and how much of it is objects; each with the most that it was.
class DebugMemoryView : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> m_Text;
    std::int64_t m_UserHeapSize = 0, m_GcTotalMemoy = 0;

    BOOST_DESCRIBE_CLASS(DebugMemoryView, (engine::Component), (), (), (m_Text))
};

// Who this device is to the game server.
class DebugUUID : public engine::Component {
public:
    void OnFrame() override;

private:
    engine::Ptr<engine::Text> UUID;

    BOOST_DESCRIBE_CLASS(DebugUUID, (engine::Component), (), (), (UUID))
};

// The game server in use.
class DebugServerIP : public engine::Component {
public:
    void ShowServerIP();

private:
    engine::Ptr<engine::Text> IP;

    BOOST_DESCRIBE_CLASS(DebugServerIP, (engine::Component), (), (), (IP))
};

}  // namespace game
