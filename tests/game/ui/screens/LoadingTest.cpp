/*
 * Checks how the loading overlay counts nested requests, how LoadingScope holds and releases its
 * own lock, when the icon appears, and how the page with tips runs. VisibleParts turns the
 * overlay's state into a pair that the tests compare with both, mask or none. Within a test the
 * calls build on each other, so each Begin or scope changes what the next check sees.
 */
#include "game/ui/screens/Loading.h"

#include "engine/ui/Text.h"
#include "tests/game/core/GameFixture.h"

using namespace game;

namespace {

class LoadingTest : public GameFixture {
protected:
    using Parts = std::pair<bool, bool>;  // the mask that blocks touches, and the loading icon
    static constexpr Parts both{true, true}, mask{true, false}, none{false, false};

    Parts VisibleParts() { return {loading->MaskPanel->ActiveSelf(), loading->LoadingMark->ActiveSelf()}; }

    engine::Ptr<Loading> loading = Loading::Instance();
};

TEST_F(LoadingTest, CountsNestedCalls) {
    EXPECT_EQ(VisibleParts(), none);

    loading->Begin(LoadType::Normal);
    loading->Begin(LoadType::Normal);
    loading->End(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), both);

    loading->BeginOperatingLimit(LoadType::Normal);
    loading->End(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), mask);

    loading->EndOperatingLimit(LoadType::Normal);
    // No request is open any more, so this End must be ignored. If it lowered the count to -1, the
    // Begin below would just raise it to 0 and nothing would appear.
    loading->End(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), none);

    loading->Begin(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), both);
}

TEST_F(LoadingTest, AScopeOnlyReleasesItsOwnLock) {
    LoadingScope late;
    {
        LoadingScope request;
        loading->End(LoadType::Normal);
        EXPECT_EQ(VisibleParts(), both) << "End must have no effect without a matching Begin";
    }
    EXPECT_EQ(VisibleParts(), both);

    loading->ForcedTermination(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), none);

    LoadingScope next;
    // The forced termination has already cleared this lock. Releasing it again must not remove the
    // lock of the newer scope.
    late.Release();
    EXPECT_EQ(VisibleParts(), both);

    // The assignment also releases the lock that next held before, so the icon disappears and just
    // the mask stays.
    next = LoadingScope(LoadingScope::Kind::Lock);
    EXPECT_EQ(VisibleParts(), mask);
}

TEST_F(LoadingTest, TheIconOnlyAppearsForSlowRequests) {
    // Simulates requests that each take the given number of frames. Returns a character for each change of
    // the icon: "+" when it appears and "-" when it disappears.
    auto iconStatesDuring = [this](int requests, int frames) {
        std::string iconStates;
        auto runFrame = [&] {
            Run(1);
            const char now = loading->IconGroup->Object()->ActiveSelf() ? '+' : '-';
            if (iconStates.empty() || iconStates.back() != now) iconStates += now;
        };
        for (int request = 0; request < requests; ++request) {
            loading->Begin(LoadType::Normal);
            for (int i = 0; i < frames; ++i) runFrame();
            loading->End(LoadType::Normal);
            // One frame passes between requests. It is too short to hide a visible icon, so three
            // requests of 30 frames give -+ and not -+-+-+.
            runFrame();
        }
        return iconStates;
    };

    EXPECT_EQ(iconStatesDuring(10, 5), "-");
    EXPECT_EQ(iconStatesDuring(3, 30), "-+");

    Run(15);
    EXPECT_FALSE(loading->IconGroup->Object()->ActiveSelf());
}

TEST_F(LoadingTest, TipsAlternateUntilThePageIsClosed) {
    loading->TitleTipsTextList = {"first", "second"};
    loading->BodyTipsTextList = {"body of first", "body of second"};
    loading->Begin(LoadType::Tips);
    loading->Begin(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), none);

    auto title = loading->TipsLoadingObject->Find("TitleText")->Get<engine::Text>();
    auto body = loading->TipsLoadingObject->Find("BodyText")->Get<engine::Text>();
    Run(10);
    EXPECT_EQ(body->GetText(), "body of " + title->GetText());
    std::string titles = title->GetText();
    for (int i = 0; i < 400; ++i) {
        Run(1);
        // With a single title there is no space, rfind returns npos, and npos + 1 wraps to 0, so
        // the whole string is taken.
        const std::string lastTitle = titles.substr(titles.rfind(' ') + 1);
        if (title->GetText() != lastTitle) titles += " " + title->GetText();
    }
    EXPECT_EQ(titles, "first second first");

    loading->End(LoadType::Tips);
    loading->End(LoadType::Tips);
    Run(10);
    EXPECT_FALSE(loading->TipsLoadingObject);

    // The page also opens and closes if there are no tips.
    loading->TitleTipsTextList.clear();
    loading->Begin(LoadType::Tips);
    Run(2);
    EXPECT_EQ(loading->TipsLoadingObject->Get<engine::CanvasGroup>()->GetAlpha(), 1);
    loading->End(LoadType::Tips);
    Run(10);
    EXPECT_FALSE(loading->TipsLoadingObject);
}

}  // namespace
