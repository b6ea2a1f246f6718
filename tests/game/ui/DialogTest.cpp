#include "game/core/GameSceneManager.h"
#include "game/ui/dialog/CommonDialog.h"
#include "game/ui/dialog/DialogController.h"
#include "tests/game/ui/TouchStage.h"

namespace {

using game::ButtonDialog, game::CommonDialog, game::Dialog;
using Area = ButtonDialog::ButtonAreaType;

class DialogTest : public TouchStage {
protected:
    ObjectPtr Open(const engine::Ptr<CommonDialog>& dialog) {
        dialog->RequestBegin();
        Run(15);
        return dialog->Object();
    }
};

TEST_F(DialogTest, PressedButtonIsTheResult) {
    std::vector<Area> results;
    auto ended = [&](ButtonDialog& dialog) { results.push_back(dialog.Result); };
    for (const char* button : {"Button1", "Button3"}) {
        auto dialog = Open(CommonDialog::GenerateSelection("Delete it?", ended));
        Tap(dialog->Find(button));
        Tap(dialog->Find(button));
        RunUntil([&] { return !dialog; });
        Run(10);
    }
    EXPECT_EQ(results, (std::vector{Area::OK, Area::Cancel}));
    EXPECT_TRUE(Dialog::DialogObjects.empty());
}

}  // namespace
