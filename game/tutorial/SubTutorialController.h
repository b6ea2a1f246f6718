#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/tutorial/TutorialID.h"
#include "game/tutorial/TutorialMaskController.h"

namespace game {

// Displays a tutorial page on top of a screen: highlights a control, points a finger at it, and shows a
// dialog with the coach and his text. If possible, the dialog doesn't cover the highlighted control.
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

    // Displays a page. If the page prefers another position for the dialog than the previous one, the dialog
    // fades out and in again.
    engine::Routine Setup(TutorialID tutorialID, int pageNumber, std::string text);
    engine::Routine SerifDialogFadeOut();  // fades out the dialog

    void OnFrame() override;

private:
    void LayOutPage();
    // Chooses a position for the dialog that doesn't cover the highlighted area. Returns `preferred` if that
    // position is suitable, or if there is no suitable position.
    DialogType ChooseDialogType(DialogType preferred, const TutorialMaskController::Area& highlighted) const;
    void LayOutDialog(DialogType type);

    engine::Ptr<game::TutorialMaskController> TutorialMaskController;
    ObjectPtr WindowRect, FingerRect;
    engine::Ptr<engine::Text> TutorialText;
    engine::Ptr<engine::Image> NaviImage;
    std::vector<engine::SpriteRef> NaviSprites;  // indexed by NaviCharacterID
    engine::Ptr<engine::ClipPlayer> DialogAnimation;

    int currentPage = 0;
    std::optional<DialogType> preferredType;  // position that the current page prefers for the dialog
    glm::vec2 screenSize{0};                  // window size when the current page was laid out

    BOOST_DESCRIBE_CLASS(SubTutorialController, (engine::Component), (), (),
                         (TutorialMaskController, WindowRect, FingerRect, TutorialText, NaviImage,
                          NaviSprites, DialogAnimation))
};

}  // namespace game
