/*
 * Supplies the text of the debug overlays. Frame rate, memory and device ID refresh themselves in
 * every frame, though the frame rate rewrites its text only when an interval ends. The server name
 * changes only when ShowServerIP is called.
 */
#include "game/devtools/DebugOverlays.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "game/core/Format.h"
#include "game/core/SaveDataUtility.h"
#include "game/net/Message.h"

namespace game {
namespace {

std::string UsageText(std::int64_t current, std::int64_t highest) {
    constexpr std::int64_t MB = 1048576;
    // Integer division drops the fraction: 1,572,864 bytes, or 1.5 MB, appear as 1MB.
    return Format("{0}MB/<color=#ff0000> {1}MB </color>", current / MB, highest / MB);
}

}  // namespace

void DebugFps::OnFrame() {
    const float delta = engine::Time::Delta();
    // Also keeps the division below from dividing by zero.
    if (delta <= 0) return;

    m_TimeUntilInterval -= delta;
    // Sums rates, not frames, despite the name. At normal speed, a frame of 0.02 s adds 1 / 0.02 =
    // 50.
    m_TotalFrames += engine::Time::Scale() / delta;
    ++m_FramesDrawn;
    if (m_TimeUntilInterval > 0) return;

    // At least one frame has been counted by now, so the divisor isn't zero.
    m_FPS = m_TotalFrames / m_FramesDrawn;
    m_Text->SetText(Format("FPS:{0:f1}", m_FPS));
    m_TimeUntilInterval = Interval;
    // Both sums restart together, so that each average covers one interval.
    m_TotalFrames = 0;
    m_FramesDrawn = 0;
}

void DebugMemoryView::OnFrame() {
    const auto& machine = engine::TheDevice().machine;
    const std::int64_t processMemory = machine->UsedMemory();
    const std::int64_t heapMemory = machine->HeapMemory();
    // Peaks are the highest values sampled by this method, so a spike between two calls goes
    // unnoticed.
    m_UserHeapSize = std::max(m_UserHeapSize, processMemory);
    m_GcTotalMemoy = std::max(m_GcTotalMemoy, heapMemory);
    m_Text->SetText("userHeap = " + UsageText(processMemory, m_UserHeapSize) +
                    "\n gc = " + UsageText(heapMemory, m_GcTotalMemoy));
}

void DebugUUID::OnFrame() { UUID->SetText(SaveDataUtility::GetUUID()); }

void DebugServerIP::ShowServerIP() { IP->SetText(Message::GetServerName()); }

REGISTER_COMPONENT(DebugFps)
REGISTER_COMPONENT(DebugMemoryView)
REGISTER_COMPONENT(DebugUUID)
REGISTER_COMPONENT(DebugServerIP)

}  // namespace game
