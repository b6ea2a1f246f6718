/*
 * Tests the banner carousel with real touch input and frames, the texts that CommonDisplay writes
 * for records, rankings and logins, and the animated gauge. For the carousel, SetUpWith builds
 * seven cards and starts the routine that handles moves; a test then triggers moves by method
 * calls or flicks, runs enough frames and reads the order back through the card IDs. The text
 * tests load sample tables and compare against strings from the same TextManager, so they don't
 * depend on the wording. As that manager is a singleton, the language a test selects stays in
 * force until it is set again.
 */
#include "game/cards/CommonDisplay.h"
#include "game/ui/MenuUtility.h"
#include "game/ui/banner/BannerCommonAnimation.h"
#include "game/ui/screens/Loading.h"
#include "game/ui/widgets/CommonGaugeView.h"
#include "tests/game/masterdata/TestTables.h"
#include "tests/game/ui/TouchFixture.h"

using namespace game;

namespace {

class BannersTest : public TouchFixture {
protected:
    // Builds the carousel from code instead of from its prefab, so that the tests can hold on to
    // every card. The order matters: the slots must exist before SetUp, and SetUp must have ended
    // before images are added and the routine for moves starts.
    void SetUpWith(int bannerCount) {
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

        auto setUp = carousel->StartRoutine(carousel->SetUp(slots, cards, bannerCount, nullptr, {}, {}));
        RunUntil([&] { return !setUp.IsRunning(); });
        // Images are assigned to banners in the order of these calls. The missing one gives banner
        // 1 an error icon, which IDs() uses to detect a card that displays the wrong banner.
        carousel->AddTexture(nullptr);  // the image of banner 1 can't be loaded
        carousel->AddTexture(std::make_shared<engine::Texture>("banner 2", engine::Bitmap()));
        // This routine runs for the rest of the test. Its callback counts completed moves, not
        // banners passed.
        carousel->StartRoutine(carousel->StartBannerAnimationCheck([this] { ++finishedMoves; }));
    }
    // Returns the banner IDs in the seven slots from left to right. The outermost slots aren't visible. Also
    // checks that each card displays its own banner: only the card of banner 1 has an error icon.
    std::string IDs() {
        std::string ids;
        for (const auto& card : cards) {
            ids += std::to_string(card->ID);
            // Cards with ID 0 display no banner and aren't checked. EXPECT_EQ doesn't stop the
            // function, so the IDs are returned even after a mismatch.
            if (card->ID > 0) EXPECT_EQ(card->Object()->Find("Problem")->ActiveSelf(), card->ID == 1);
        }
        return ids;
    }
    // Index 3 is the middle of the seven slots, where the current banner is.
    int MiddleID() { return cards[3]->ID; }
    // Takes the move as a pointer to a member function, so one helper covers both double moves. A
    // move ends well within 40 frames.
    std::string IDsAfter(void (BannerCommonAnimation::*move)()) {
        (carousel.Raw()->*move)();
        Run(40);
        return IDs();
    }
    // Spreads the touch over frames: it goes down in one, moves in the next and is lifted after
    // that. The start is fixed and isn't tied to the carousel, so a test has to call
    // FlickAreaIsEnter first if the flick should count.
    void Flick(glm::vec2 offset) {
        const glm::vec2 start(600, 300);
        engine::Input::TouchDown(0, start);
        Run(1);
        engine::Input::TouchMove(0, start + offset);
        Run(1);
        engine::Input::TouchUp(0, start + offset);
        Run(40);
    }

    engine::Ptr<BannerCommonAnimation> carousel;
    std::vector<engine::Ptr<BannerItem>> cards;
    int finishedMoves = 0;
};

// The middle is the fourth digit. In "0451230" banner 1 is there, with 5 and 4 to its left, since
// five banners fill the five visible slots in a circle.
TEST_F(BannersTest, FiveBannersWrapAround) {
    SetUpWith(5);
    EXPECT_EQ(IDs(), "0451230");

    EXPECT_EQ(IDsAfter(&BannerCommonAnimation::DoubleLeft), "0123450");
    // A move by two banners calls the callback once.
    EXPECT_EQ(finishedMoves, 1);

    carousel->OneLeftMove(1);
    carousel->OneLeftMove(1);  // ignored while the first move is running
    Run(40);
    // The middle goes from 3 to 4. If the second call had been queued or added, it would be 5.
    EXPECT_EQ(MiddleID(), 4);
    // Two steps from banner 4 lead past the end: 4, 5, 1.
    EXPECT_EQ(IDsAfter(&BannerCommonAnimation::DoubleLeft), "0451230");

    // Puts banner 3 in the middle at once; no frames are needed.
    carousel->ResetBanner(3);
    EXPECT_EQ(IDs(), "0123450");
}

// With three banners, the slots beside the first and last stay empty. Banner 1 begins in the
// middle, so moves to the right have nowhere to go and leave the order unchanged.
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
    // Banner 2 is in the middle and just one banner follows, so a move by two isn't carried out,
    // not even partly.
    EXPECT_EQ(IDsAfter(&BannerCommonAnimation::DoubleLeft), "0012300");
}

TEST_F(BannersTest, ArrowsAndPageIconsMatchTheBanners) {
    auto canvas = engine::SceneObject::NewRect("Canvas", nullptr);
    // Uses the real prefab, because the arrows and page icons are part of it.
    carousel = engine::Instantiate<BannerCommonAnimation>("UI/Banner/Prefabs/Carousel", canvas);
    carousel->StartRoutine(carousel->SetUp(2));
    Run(10);
    // With banner 1 of 2 in the middle, there is one banner to go to on the right, so a single
    // step that way is the only choice offered.
    const std::pair<const char*, bool> arrows[] = {
        {"LeftTwo", false}, {"LeftOne", false}, {"RightOne", true}, {"RightTwo", false}};
    for (const auto& [name, isVisible] : arrows)
        EXPECT_EQ(carousel->Object()->Find(name)->ActiveSelf(), isVisible) << name;
    EXPECT_EQ(carousel->Object()->Find("Pages")->Children().size(), 2u);
}

TEST_F(BannersTest, OnlyHorizontalFlicksMoveTheCarousel) {
    SetUpWith(5);
    // Exceeds the minimum length by one pixel and is clearly horizontal, so the missing call to
    // FlickAreaIsEnter is the only reason for it to be ignored. The same flick works below.
    Flick({-31, 10});
    EXPECT_EQ(MiddleID(), 1) << "the flick doesn't start on the carousel";

    carousel->FlickAreaIsEnter();
    Flick({-31, 10});
    EXPECT_EQ(MiddleID(), 2);

    // Each of these two flicks breaks one rule and satisfies the other, so both limits are tested
    // separately.
    Flick({31, 40});  // more vertical than horizontal
    Flick({29, 0});   // shorter than 30 pixels
    EXPECT_EQ(MiddleID(), 2);

    Flick({31, 10});
    EXPECT_EQ(MiddleID(), 1);
}

// Screens block touches when a move has ended, so a flick must not start another move in the same frame.
TEST_F(BannersTest, AFlickHasNoEffectInTheFrameInWhichAMoveEnds) {
    SetUpWith(5);
    carousel->FlickAreaIsEnter();
    carousel->OneLeftMove(1);
    int moveFrames = 0;
    // Measures how many frames a move takes, instead of fixing a number that would depend on the
    // animation's duration.
    for (; finishedMoves == 0; ++moveFrames) Run(1);

    carousel->OneLeftMove(1);
    // The flick needs two more frames until it is recognized, which is exactly when the second
    // move ends. The two calls to OneLeftMove lead from banner 1 to 3; if the flick counted, the
    // result would be 4.
    Run(moveFrames - 2);
    Flick({-31, 0});  // is recognized in the second frame
    EXPECT_EQ(MiddleID(), 3);
}

TEST_F(BannersTest, AFlickHasNoEffectIfItEndsWhileTouchesAreBlocked) {
    SetUpWith(5);
    carousel->FlickAreaIsEnter();
    const glm::vec2 start(600, 300), end(500, 300);
    engine::Input::TouchDown(0, start);
    Run(1);
    {
        // Blocks touches until the end of this block. The finger goes down before that and is
        // lifted while the lock is active. The distance of 100 pixels would otherwise be enough
        // for a flick.
        LoadingScope blocked(LoadingScope::Kind::Lock);
        carousel->FlickAreaIsExit();  // the mask now covers the carousel
        engine::Input::TouchMove(0, end);
        engine::Input::TouchUp(0, end);
        Run(1);
    }
    // Gives a move time to become visible if the flick had started one after the lock.
    Run(40);
    EXPECT_EQ(MiddleID(), 1);
}

// If frames take long, the finger moves and is lifted within a single frame.
TEST_F(BannersTest, AFlickWithinOneFrameMovesTheCarousel) {
    auto canvas = engine::SceneObject::NewRect("Canvas", nullptr);
    canvas->AddComponent<engine::Canvas>();
    carousel = engine::Instantiate<BannerCommonAnimation>("UI/Banner/Prefabs/Carousel", canvas);
    carousel->StartRoutine(carousel->SetUp(5));
    Run(10);
    // An empty callback is allowed here, as nothing counts the moves.
    carousel->StartRoutine(carousel->StartBannerAnimationCheck({}));

    // The second flick starts and ends on an arrow that points in the opposite direction.
    for (const char* object : {"Card4", "LeftOne"}) {
        // The touch begins on an object of the carousel, so it enters the flick area through
        // normal input and not through a direct call.
        const glm::vec2 start = Middle(carousel->Object()->Find(object));
        engine::Input::TouchDown(0, start);
        Run(1);
        // No frame runs between moving and lifting, so the carousel sees both at once.
        engine::Input::TouchMove(0, start - glm::vec2(50, 0));
        engine::Input::TouchUp(0, start - glm::vec2(50, 0));
        Run(40);
    }
    // Two flicks to the left lead from banner 1 to 3. If the arrow had reacted to the second
    // touch, the carousel would have gone back instead.
    EXPECT_EQ(carousel->GetMiddleBannerItem()->ID, 3);
}

class CommonDisplayTest : public TouchFixture {
protected:
    // Runs before each test, so it also undoes a language chosen by the test before. The tables
    // and the language must be set before LoadMasterText reads the texts.
    CommonDisplayTest() {
        SetSampleTables();
        TextManager::Instance().NowLangauage = 3;
        TextManager::Instance().LoadMasterText();
    }
    static engine::Ptr<engine::Text> NewText() {
        return engine::SceneObject::NewRect("Text", nullptr)->AddComponent<engine::Text>();
    }
    static std::string Word(const char* key) { return TextManager::Instance().GetString(key); }
};

TEST_F(CommonDisplayTest, RecordsHaveALongAndAShortForm) {
    using Record = CommonDisplay::RecordDisplayType;
    auto win = NewText();
    auto lose = NewText();
    // The numbers are wins, draws and losses. The text for draws may be null and is then left out.
    CommonDisplay::DisplayRecord(1, 0, 2, win, nullptr, lose, Record::Multi);
    EXPECT_EQ(win->GetText(), "1" + Word("MATCH_WIN"));
    EXPECT_EQ(lose->GetText(), "2" + Word("MATCH_LOSSES"));

    auto count = NewText();
    // In the short form the word comes before the number, which has a text of its own.
    CommonDisplay::DisplayRecord(3, 0, 0, win, nullptr, nullptr, Record::Short, count);
    EXPECT_EQ(win->GetText() + count->GetText(), Word("MATCH_WIN_SHORT") + "3");
}

TEST_F(CommonDisplayTest, RankingsDependOnTheCompetition) {
    using Ranking = CommonDisplay::RankingDisplayType;
    // The same rank of 3 gives a word for a tournament, nothing for Non and a number for a group
    // league.
    EXPECT_EQ(CommonDisplay::GetRankingText(3, Ranking::Tournament), Word("PROFILE_ACHIEVEMENT_LOST"));
    EXPECT_EQ(CommonDisplay::GetRankingText(3, Ranking::Non), "");
    EXPECT_EQ(CommonDisplay::GetRankingText(3, Ranking::GroupLeague), "#3");
    EXPECT_EQ(CommonDisplay::GetGroupLeagueName(5) + CommonDisplay::GetGroupLeagueName(6), "SS");
    EXPECT_EQ(CommonDisplay::DisplayGroupLeagueName(1), "C " + Word("PROFILE_ACHIEVEMENT_LEAGUE"));
}

TEST_F(CommonDisplayTest, TheFirstPlaceCanHaveATextOfItsOwn) {
    auto& texts = TextManager::Instance();
    // The texts have to be loaded again after the language changes.
    texts.NowLangauage = 7;  // French
    texts.LoadMasterText();
    auto rankText = [](int rank) {
        return CommonDisplay::GetRankingText(rank, CommonDisplay::RankingDisplayType::GroupLeague);
    };
    EXPECT_EQ(rankText(1) + " " + rankText(2), "1er 2e");
    // `texts` refers to the singleton, so the text is missing for GetRankingText too. It then
    // falls back to the ending for the other places.
    texts.DicTexts.erase("CS_LEAGUE_RESULT_RANK_SUFF_FIRST");
    EXPECT_EQ(rankText(1), "1e") << "the server has no text for the first place";
}

// The cases lie close to the limits between units, and the number is rounded down: 0.99 hours are
// 59.4 minutes, shown as 59. A negative time means a login that seems to be in the future, for
// instance because clocks differ, and is shown as 0 minutes. Day 365 still counts in days, while
// 366 is over a year.
TEST_F(CommonDisplayTest, TheUnitOfTheLastLoginDependsOnTheElapsedTime) {
    struct {
        double hours;
        const char* key;
        int number;
    } cases[] = {
        {.hours = -0.1, .key = "FRIEND_ITEM_LAST_LOGIN_TIME_MINUTES_FORMAT", .number = 0},
        {.hours = 0.99, .key = "FRIEND_ITEM_LAST_LOGIN_TIME_MINUTES_FORMAT", .number = 59},
        {.hours = 23.5, .key = "FRIEND_ITEM_LAST_LOGIN_TIME_HOURS_FORMAT", .number = 23},
        {.hours = 365 * 24 + 1, .key = "FRIEND_ITEM_LAST_LOGIN_TIME_DAYS_FORMAT", .number = 365},
        {.hours = 366 * 24 + 1, .key = "FRIEND_ITEM_LAST_LOGIN_TIME_OVER_YEAR", .number = 0},
    };

    for (const auto& c : cases) {
        auto text = NewText();
        // Subtracts the hours from the current time. The cases leave at least half a minute to the
        // next limit, so the time the test itself takes doesn't matter.
        CommonDisplay::DisplayLastLoginTime(MenuUtility::CurrentTime().AddSeconds(-c.hours * 3600), text);
        EXPECT_EQ(text->GetText(), TextManager::Instance().GetString(c.key, c.number)) << c.hours << " hours";
    }
}

TEST_F(BannersTest, AGaugeAnimatesAnIncreaseAndCallsItsEndCallback) {
    // The gauge refers to itself by name, so a single object with a slider is enough.
    files["Gauge"] =
        R"({ "name": "Gauge", "at": ["center", 0, 0, 100, 10], "Slider": {}, "CommonGaugeView": { "Gauge": "Gauge" } })";
    auto gauge = engine::Instantiate<CommonGaugeView>("Gauge");
    int ended = 0;

    gauge->Initialze(50, 100, false, 50.0f, [&] { ++ended; });
    Run(7);
    // After 7 frames the animation from 50 to 100 is about half done. The tolerance accepts 67 to
    // 83, so the exact length of a frame doesn't matter.
    EXPECT_NEAR(gauge->GaugeSlider()->Value, 75, 8);
    EXPECT_FALSE(gauge->IsEndAnim());

    Run(10);
    // The final value must be exact, and the callback must have been called once, not again in the
    // frames after the end.
    EXPECT_EQ(gauge->GaugeSlider()->Value, 100);
    EXPECT_TRUE(gauge->IsEndAnim());
    EXPECT_EQ(ended, 1);
}

}  // namespace
