#include "game/ui/screens/Loading.h"

#include "engine/ui/Text.h"
#include "tests/game/core/GameFixture.h"

using namespace game;

namespace {

class LoadingTest : public GameFixture {
protected:
    engine::Ptr<Loading> loading = Loading::Instance();
    std::pair<bool, bool> VisibleParts() {
        return {loading->MaskPanel->ActiveSelf(), loading->LoadingMark->ActiveSelf()};
    }
    const std::pair<bool, bool> both{true, true}, mask{true, false}, none{false, false};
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
    loading->End(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), none);
    loading->Begin(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), both);
}

TEST_F(LoadingTest, AScopeOnlyReleasesItsOwnLock) {
    LoadingScope late;
    {
        LoadingScope request;
        loading->End(LoadType::Normal);  // must have no effect without a matching Begin
        EXPECT_EQ(VisibleParts(), both);
    }
    EXPECT_EQ(VisibleParts(), both);
    loading->ForcedTermination(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), none);
    LoadingScope next;
    late.Release();
    EXPECT_EQ(VisibleParts(), both);
    next = LoadingScope(LoadingScope::Kind::Lock);
    EXPECT_EQ(VisibleParts(), mask);
}

TEST_F(LoadingTest, TheIconOnlyAppearsForSlowRequests) {
    auto iconStatesDuring = [this](int requests, int frames) {
        std::string iconStates;
        for (int i = 0; i < requests * (frames + 1); ++i) {
            if (i % (frames + 1) == 0) loading->Begin(LoadType::Normal);
            if (i % (frames + 1) == frames) loading->End(LoadType::Normal);
            Run(1);
            const char now = loading->IconGroup->Object()->ActiveSelf() ? '+' : '-';
            if (iconStates.empty() || iconStates.back() != now) iconStates += now;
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
    loading->BodyTipsTextList = {"one", "two"};
    loading->Begin(LoadType::Tips);
    loading->Begin(LoadType::Normal);
    EXPECT_EQ(VisibleParts(), none);
    auto title = loading->TipsLoadingObject->Find("TitleText")->Get<engine::Text>();
    Run(10);
    std::string titles = title->GetText();
    for (int i = 0; i < 400; ++i) {
        Run(1);
        if (title->GetText() != titles.substr(titles.rfind(' ') + 1)) titles += " " + title->GetText();
    }
    EXPECT_TRUE(titles == "first second first" || titles == "second first second") << titles;
    loading->End(LoadType::Tips);
    loading->End(LoadType::Tips);
    Run(10);
    EXPECT_FALSE(loading->TipsLoadingObject);

    // Closing the tips page while it is still fading in must also work if there are no tips.
    loading->TitleTipsTextList.clear();
    loading->Begin(LoadType::Tips);
    Run(2);
    loading->End(LoadType::Tips);
    Run(10);
    EXPECT_FALSE(loading->TipsLoadingObject);
}

}  // namespace
