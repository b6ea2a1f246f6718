#include "game/devtools/DebugOverlays.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "game/core/Format.h"
#include "game/core/SaveDataUtility.h"
#include "game/net/Message.h"

namespace game {

void DebugFps::OnFrame() {
    const float delta = engine::Time::Delta();
    if (delta <= 0) return;
    m_TimeUntilInterval -= delta;
    m_TotalFrames += engine::Time::Scale() / delta;
    ++m_FramesDrawn;
    if (m_TimeUntilInterval > 0) return;
    m_FPS = m_TotalFrames / m_FramesDrawn;
    m_TimeUntilInterval = 0.5f;
    m_TotalFrames = m_FramesDrawn = 0;
    m_Text->SetText(Format("FPS:{0:f1}", m_FPS));
}

void DebugMemoryView::OnFrame() {
    auto formatUsage = [](std::int64_t now, std::int64_t& highest) {
        constexpr std::int64_t MB = 1048576;
        highest = std::max(highest, now);
        return Format("{0}MB/<color=#ff0000> {1}MB </color>", now / MB, highest / MB);
    };
    const auto& machine = engine::TheDevice().machine;
    m_Text->SetText("userHeap = " + formatUsage(machine->UsedMemory(), m_UserHeapSize) +
                    "\n gc = " + formatUsage(machine->HeapMemory(), m_GcTotalMemoy));
}

void DebugUUID::OnFrame() { UUID->SetText(SaveDataUtility::GetUUID()); }

void DebugServerIP::ShowServerIP() { IP->SetText(Message::GetServerName()); }

REGISTER_COMPONENT(DebugFps)
REGISTER_COMPONENT(DebugMemoryView)
REGISTER_COMPONENT(DebugUUID)
REGISTER_COMPONENT(DebugServerIP)

}  // namespace game
