#include "game/cards/CommonDisplay.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/banner/BannerCommonAnimation.h"
#include "game/ui/widgets/CommonGaugeView.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;

namespace {

class BannersTest : public TouchFixture {
protected:
    void SetUpWith(int banners) {
        auto canvas = engine::SceneObject::NewRect("Canvas", nullptr);
        canvas->AddComponent<engine::Canvas>();
        carousel = engine::SceneObject::NewRect("Carousel", canvas)->AddComponent<BannerCommonAnimation>();
        std::vector<ObjectPtr> slots;
        cards.clear();
        for (int i = 0; i < 7; ++i) {
            cards.push_back(
                engine::Instantiate<BannerItem>("UI/Banner/Prefabs/BannerItem", carousel->Object()));
            slots.push_back(cards.back()->Object());
        }
        auto setUp = carousel->StartRoutine(carousel->SetUp(slots, cards, banners, nullptr, {}, {}));
        RunUntil([&] { return !setUp.IsRunning(); });
        carousel->StartRoutine(carousel->StartBannerAnimationCheck([this] { ++finishedMoves; }));
    }
    std::string IDs() {
        std::string ids;
        for (const auto& card : cards) ids += std::to_string(card->ID);
        return ids;
    }
    std::string IDsAfter(void (BannerCommonAnimation::*move)()) {
        (carousel.Raw()->*move)();
        Run(40);
        return IDs();
    }
    void Flick(glm::vec2 offset) {
        engine::Input::TouchDown(0, {600, 300});
        Run(1);
        engine::Input::TouchMove(0, glm::vec2(600, 300) + offset);
        Run(1);
        engine::Input::TouchUp(0, glm::vec2(600, 300) + offset);
        Run(40);
    }

    engine::Ptr<BannerCommonAnimation> carousel;
    std::vector<engine::Ptr<BannerItem>> cards;
    int finishedMoves = 0;
};

TEST_F(BannersTest, FiveBannersWrapAround) {
    SetUpWith(5);
    EXPECT_EQ(IDs(), "0451230");
    EXPECT_EQ(IDsAfter(&BannerCommonAnimation::DoubleLeft), "0123450");
    EXPECT_EQ(finishedMoves, 1);
    carousel->OneLeftMove(1);
    carousel->OneLeftMove(1);  // ignored while the first move is running
    Run(40);
    EXPECT_EQ(cards[3]->ID, 4);
    EXPECT_EQ(IDsAfter(&BannerCommonAnimation::DoubleLeft), "0451230");

    carousel->ResetBanner(3);
    EXPECT_EQ(IDs(), "0123450");
}

TEST_F(BannersTest, ThreeBannersDontWrapAround) {
    SetUpWith(3);
    EXPECT_EQ(IDs(), "0001230");
    EXPECT_EQ(IDsAfter(&BannerCommonAnimation::DoubleRight), "0001230");
    carousel->OneRightMove(1);
    Run(40);
    EXPECT_EQ(IDs(), "0001230");
    carousel->OneLeftMove(1);
    Run(40);
    EXPECT_EQ(IDs(), "0012300");
    EXPECT_EQ(IDsAfter(&BannerCommonAnimation::DoubleLeft), "0012300");
}

TEST_F(BannersTest, OnlyHorizontalFlicksMoveTheCarousel) {
    SetUpWith(5);
    Flick({-31, 10});  // ignored, because the flick doesn't start on the carousel
    EXPECT_EQ(cards[3]->ID, 1);
    carousel->FlickAreaIsEnter();
    Flick({-31, 10});
    EXPECT_EQ(cards[3]->ID, 2);
    Flick({31, 40});
    Flick({29, 0});
    EXPECT_EQ(cards[3]->ID, 2);
    Flick({31, 10});
    EXPECT_EQ(cards[3]->ID, 1);
}

TEST_F(BannersTest, DisplaysRecordsRankingsAndLastLoginTimes) {
    SetSampleTables();
    TextManager::Instance().NowLangauage = 3;
    TextManager::Instance().LoadMasterText();
    auto text = [] { return engine::SceneObject::NewRect("Text", nullptr)->AddComponent<engine::Text>(); };
    auto word = [](const char* key) { return TextManager::Instance().GetString(key); };
    auto win = text(), lose = text(), count = text();
    using Record = CommonDisplay::RecordDisplayType;
    CommonDisplay::DisplayRecord(1, 0, 2, win, nullptr, lose, Record::Multi);
    EXPECT_EQ(win->GetText(), "1" + word("MATCH_WIN"));
    EXPECT_EQ(lose->GetText(), "2" + word("MATCH_LOSSES"));
    CommonDisplay::DisplayRecord(3, 0, 0, win, nullptr, nullptr, Record::Short, count);
    EXPECT_EQ(win->GetText() + count->GetText(), word("MATCH_WIN_SHORT") + "3");

    using Ranking = CommonDisplay::RankingDisplayType;
    EXPECT_EQ(CommonDisplay::GetRankingText(3, Ranking::Tournament), word("PROFILE_ACHIEVEMENT_LOST"));
    EXPECT_EQ(CommonDisplay::GetRankingText(3, Ranking::Non), "");
    EXPECT_EQ(CommonDisplay::GetGroupLeagueName(5) + CommonDisplay::GetGroupLeagueName(6), "SS");

    const char* const prefix = "FRIEND_ITEM_LAST_LOGIN_TIME_";
    struct {
        double hours;
        const char* key;
        int number;
    } cases[] = {{-0.1, "MINUTES_FORMAT", 0},
                 {0.99, "MINUTES_FORMAT", 59},
                 {23.5, "HOURS_FORMAT", 23},
                 {365 * 24 + 1, "DAYS_FORMAT", 365},
                 {366 * 24 + 1, "OVER_YEAR", 0}};
    for (const auto& c : cases) {
        CommonDisplay::DisplayLastLoginTime(MenuUtility::CurrentTime().AddSeconds(-c.hours * 3600), win);
        EXPECT_EQ(win->GetText(), TextManager::Instance().GetString(std::string(prefix) + c.key, c.number));
    }
}

TEST_F(BannersTest, AGaugeAnimatesAnIncreaseAndCallsItsEndCallback) {
    files["Gauge"] =
        R"({ "name": "Gauge", "at": ["center", 0, 0, 100, 10], "Slider": {}, "CommonGaugeView": { "Gauge": "Gauge" } })";
    auto gauge = engine::Instantiate<CommonGaugeView>("Gauge");
    int ended = 0;
    gauge->Initialze(50, 100, false, 50.0f, [&] { ++ended; });
    Run(7);
    EXPECT_NEAR(gauge->GaugeSlider()->Value, 75, 8);
    EXPECT_FALSE(gauge->IsEndAnim());
    Run(10);
    EXPECT_EQ(gauge->GaugeSlider()->Value, 100);
    EXPECT_TRUE(gauge->IsEndAnim() && ended == 1);
}

}  // namespace
