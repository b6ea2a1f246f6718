/*
 * Loads the Download scene and checks its tip carousel and its progress gauge. The tests call the
 * components directly, without input events, and use Run to let the game advance until a movement
 * or a change has taken effect.
 */
#include "game/start/DownLoadView.h"
#include "game/start/DownloadSceneUIController.h"
#include "tests/game/core/GameFixture.h"

namespace {

class DownloadSceneTest : public GameFixture {
protected:
    DownloadSceneTest() { engine::World::LoadScene("Download"); }

    template <class T>
    engine::Ptr<T> Find() {
        return engine::World::FindAll<T>(true).at(0);
    }
};

TEST_F(DownloadSceneTest, TipsWrapAround) {
    auto tips = Find<game::DownloadSceneUIController>();
    std::vector<int> middleTips;
    for (int i = 0; i < 5; ++i) {
        tips->OneLeftMove(1);
        tips->OneLeftMove(1);  // ignored, because the carousel is still moving
        Run(20);
        middleTips.push_back(tips->MiddleTip());
    }
    // Five accepted moves from tip 1 end at tip 1 again. If the second call in each round counted,
    // the list would start with 3.
    EXPECT_EQ(middleTips, (std::vector{2, 3, 4, 5, 1}));

    tips->OneRightMove(1);
    EXPECT_EQ(tips->Object()->Children().back()->name, "Tip2") << "the next tip is drawn in front";
    Run(20);
    EXPECT_EQ(tips->MiddleTip(), 5);
}

TEST_F(DownloadSceneTest, GaugeDisappearsWhenFull) {
    auto gauge = Find<game::DownLoadView>();
    gauge->Object()->SetActive(true);

    gauge->UpdateGauge(0.35f);
    EXPECT_EQ(gauge->Object()->Find("Percent")->Get<engine::Text>()->GetText(), "35.0%");
    EXPECT_EQ(gauge->Object()->Find("Fill")->transform.LocalScale().x, 0.35f);

    gauge->UpdateGauge(1);
    Run(1);
    EXPECT_FALSE(gauge->Object()->ActiveSelf());
}

}  // namespace
