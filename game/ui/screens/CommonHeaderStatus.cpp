/*
 * Fills the shared header with vitality, currencies, battery level and time, and runs the message
 * ticker in the footer. The setters write straight to the widgets, and several remember the last
 * value so that repeated calls with the same one cost little. The two setup methods rebuild the
 * ticker as a row of copied text and space objects, then set FooterMessageAnime. While that flag
 * is set, UpdateFooterMessage moves the whole row left, so it has to be called repeatedly for the
 * text to scroll.
 */
#include <algorithm>

#include "engine/core/Screen.h"
#include "engine/core/Time.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/DateTime.h"
#include "game/core/ObjectUtility.h"
#include "game/ui/screens/CommonHeaderController.h"
#include "game/ui/screens/GameSceneManager.h"

namespace game {

// Displays the vitality. `difference` is the time in seconds until it is full, or negative to display no
// time.
void CommonHeaderController::SetVitality(int now, int max, float difference) {
    VitalityValue->SetText(Format("{0:#,0}/{1:#,0}", now, max));
    // A maximum of 0 or less shows a full gauge and avoids a division by zero.
    VitalityGage->SetFillAmount(max > 0 ? static_cast<float>(now) / static_cast<float>(max) : 1);
    VitalityRemainArea->SetActive(difference >= 0);
    // Fractions are cut off, so 3725.9 becomes 3725 and is shown as 01:02:05. A negative time
    // becomes 00:00:00 in the hidden area.
    int seconds = std::max(static_cast<int>(difference), 0);
    RemainTime = Format("{0:00}:{1:00}:{2:00}", seconds / 3600, seconds / 60 % 60, seconds % 60);
    VitalityRemain->SetText(RemainTime);
}

void CommonHeaderController::SetCache(int value) {
    if (LastChacheValue == value) return;
    LastChacheValue = value;
    CacheValue->SetText(Format("{0:#,0}", value));
}

void CommonHeaderController::SetCoin(int value) {
    if (LastCoinValue == value) return;
    LastCoinValue = value;
    CoinValue->SetText(Format("{0:#,0}", value));
}

void CommonHeaderController::SetBattery(float value) {
    value = std::clamp(value, 0.0f, 1.0f);
    // Compares after clamping, so 1.2 following 1.0 counts as unchanged.
    if (value == LastBatteryValue) return;
    LastBatteryValue = value;
    BatteryGage->SetFillAmount(value);
}

void CommonHeaderController::SetTime(const DateTime& value) {
    std::string time = value.ToString("HH:mm");
    // Compares the formatted text, so the widget changes at most once per displayed minute,
    // however often this is called.
    if (time == LastTimeValue) return;
    LastTimeValue = time;
    TimeValue->SetText(time);
}

void CommonHeaderController::SetupFooterMessage(const std::vector<std::string>& messages) {
    if (!PrivateFooterVisible) return;
    ClearFooterMessage();
    for (std::size_t i = 0; i < messages.size(); ++i) {
        const bool isLast = i + 1 == messages.size();
        // The last message needs no screen-relative gap, because UpdateFooterMessage scrolls one
        // extra screen width before restarting. With a width of 1000, a share of 0.5, a speed of
        // 100 and 2 seconds, the gap is 700 between messages and 200 after the last.
        const float screenSpacing = isLast ? 0 : ScreenWidth() * FooterMessageSpaceByScreen;
        AddFooterMessage(FooterMessageTextTemplate, messages[i]);
        AddFooterSpace(screenSpacing + FooterMessageSpeed * FooterMessageSpaceBySecond);
    }
    FooterMessageAnime = true;
}

void CommonHeaderController::SetupGachaFooterMessage(const std::vector<FooterMessage>& footerMessages) {
    if (!PrivateFooterVisible) return;
    ClearFooterMessage();
    for (const FooterMessage& entry : footerMessages) {
        // An entry can bring its own template, and can consist of a message, a space or both.
        const ObjectPtr& original = entry.messageTemplate ? entry.messageTemplate : FooterMessageTextTemplate;
        if (entry.message) AddFooterMessage(original, *entry.message);
        if (entry.sizeDeltaX > 0) AddFooterSpace(static_cast<float>(entry.sizeDeltaX));
    }
    FooterMessageAnime = true;
}

void CommonHeaderController::AddFooterMessage(const ObjectPtr& original, const std::string& message) {
    ObjectPtr copy = Utility::Instantiate(FooterMessageArea, original);
    copy->SetActive(true);
    // A template without a text component is still copied, but its message isn't displayed.
    if (auto text = copy->GetInChildren<engine::Text>(true)) text->SetText(message);
}

void CommonHeaderController::AddFooterSpace(float width) {
    ObjectPtr space = Utility::Instantiate(FooterMessageArea, FooterMessageSpaceTemplate);
    space->SetActive(true);
    // Changes only the width and keeps the height of the template.
    space->transform.SetSizeDelta({width, space->transform.SizeDelta().y});
}

void CommonHeaderController::ClearFooterMessage() {
    for (const auto& child : FooterMessageArea->Children()) {
        // The templates must survive, since later messages are copied from them.
        if (child == FooterMessageTextTemplate || child == FooterMessageSpaceTemplate) continue;
        child->SetActive(false);  // excludes the message from the layout until it is destroyed
        engine::Destroy(child);
    }

    // Scroll back to the start.
    engine::Transform& area = FooterMessageArea->transform;
    area.SetAnchoredPosition({0, area.AnchoredPosition().y});
    FooterMessageAnime = false;
}

void CommonHeaderController::UpdateFooterMessage() {
    if (!FooterMessageAnime) return;
    const bool isRecruiting = GameSceneManager::Instance()->GetActiveScene() == GameSceneName::Scout;
    const float speed = isRecruiting ? FooterGachaMessageSpeed : FooterMessageSpeed;
    engine::Transform& area = FooterMessageArea->transform;
    glm::vec2 position = area.AnchoredPosition();
    // Unscaled time keeps the ticker moving at the same speed when the game time is slowed or
    // paused.
    position.x -= engine::Time::UnscaledDelta() * speed;

    // Start again when the last message has left the screen.
    const float scrollLength = area.Size().x + ScreenWidth();
    // With an area of 3000 and a screen width of 1000, the row jumps back to 0 once it passes
    // -4000.
    if (position.x < -scrollLength) position.x = 0;
    area.SetAnchoredPosition(position);
}

float CommonHeaderController::ScreenWidth() const {
    auto canvas = engine::Canvas::Of(FooterMessageArea);
    // Converts pixels to canvas units, the units of the ticker's positions and sizes: 1920 pixels
    // at a scale factor of 1.5 give 1280.
    return engine::Screen::Size().x / canvas->Root()->ScaleFactor();
}

}  // namespace game
