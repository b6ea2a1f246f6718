#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/tutorial/TutorialID.h"
#include "game/tutorial/TutorialMaskController.h"

namespace game {

// Displays a tutorial page on top of a screen: it highlights a control, points a finger at it, and shows a
// dialog with the coach and his text. The dialog doesn't cover the highlighted control if that can be
// avoided.
class SubTutorialController : public engine::Component {
public:
    using ObjectPtr = engine::Ptr<engine::SceneObject>;

    enum class DialogType {
        SmallLeftUnder,
        SmallRightUnder,
        SamllLeftTop,
        SamllRightTop,
        BigUnder,
        BigTop,
        TallLeft,
        TallRight
    };
    enum class FingerDirection { Up, Down, Left, Right, LeftUp, RightUp, LeftDown, RightDown };
    enum class NaviCharacterID { FingerPointing, Arms, GutsPose };

    void SetTutorialAnchors(TutorialMaskController::Anchors anchors) {
        TutorialMaskController->SetTutorialAnchors(std::move(anchors));
    }
    bool IsTargetVisible(int pageNumber) const { return TutorialMaskController->IsTargetVisible(pageNumber); }
    // If the dialog must move, it fades out and in again.
    engine::Routine Setup(TutorialID tutorialID, int pageNumber, std::string text);
    engine::Routine SerifDialogFadeOut();

    void OnFrame() override;

private:
    void HighlightPage();
    DialogType ChooseDialogType(DialogType wanted, const TutorialMaskController::Area& highlighted) const;
    void LayOutDialog(DialogType type);

    engine::Ptr<game::TutorialMaskController> TutorialMaskController;
    ObjectPtr WindowRect, FingerRect;
    engine::Ptr<engine::Text> TutorialText;
    engine::Ptr<engine::Image> NaviImage;
    std::vector<engine::SpriteRef> NaviSprites;  // by NaviCharacterID
    engine::Ptr<engine::ClipPlayer> DialogAnimation;

    int shownPage = 0;
    std::optional<DialogType> shownType;
    glm::vec2 screenSize{0};  // window size for which the page was laid out

    BOOST_DESCRIBE_CLASS(SubTutorialController, (engine::Component), (), (),
                         (TutorialMaskController, WindowRect, FingerRect, TutorialText, NaviImage,
                          NaviSprites, DialogAnimation))
};

}  // namespace game
