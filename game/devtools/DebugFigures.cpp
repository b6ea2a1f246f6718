/*
 * Measures frame rate and memory in every frame and writes the figures into text labels.
 */
#include "game/devtools/DebugFigures.h"

#include <algorithm>

#include "engine/core/Register.h"
#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "game/core/Format.h"

namespace game {

void DebugFps::OnFrame() {
    const float delta = engine::Time::Delta();
    if (delta <= 0) return;
    m_TimeUntilInterval -= delta;
    // Adds this frame's own rate, so the result is the mean of the rates: frames at 10 and 50 FPS
    // give 30.
    m_TotalFrames += engine::Time::Scale() / delta;
    ++m_FramesDrawn;
    if (m_TimeUntilInterval > 0) return;
    m_FPS = m_TotalFrames / m_FramesDrawn;
    m_TimeUntilInterval = 0.5f;
    m_TotalFrames = m_FramesDrawn = 0;
    m_Text->SetText(Format("FPS:{0:f1}", m_FPS));
}

void DebugMemoryView::OnFrame() {
    constexpr std::int64_t MB = 1048576;
    const std::int64_t now = engine::TheDevice().machine->UsedMemory();
    // Raising the peak first keeps the red figure from falling below the current one.
    m_UserHeapSize = std::max(m_UserHeapSize, now);
    m_Text->SetText(Format("userHeap = {0}MB/<color=#ff0000> {1}MB </color>", now / MB, m_UserHeapSize / MB));
}

REGISTER_COMPONENT(DebugFps)
REGISTER_COMPONENT(DebugMemoryView)

}  // namespace game
