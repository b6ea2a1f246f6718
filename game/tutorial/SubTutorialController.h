#pragma once
#include "engine/anim/ClipPlayer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/tutorial/TutorialID.h"
#include "game/tutorial/TutorialMaskController.h"

namespace game {

// What a tutorial over a screen shows of a page: a lit control, a finger, and the coach in a speech window,
// which never covers what is lit.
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
    bool IsThere(int pageNumber) const { return TutorialMaskController->IsThere(pageNumber); }
    // The window goes and comes again where it changes its place.
    engine::Routine Setup(TutorialID tutorialID, int pageNumber, std::string text);
    engine::Routine SerifDialogFadeOut();

    void OnFrame() override;

private:
    void PointAtPage();
    DialogType FreePlace(DialogType wanted, const TutorialMaskController::Area& lit) const;
    void PlaceWindow(DialogType place);

    engine::Ptr<game::TutorialMaskController> TutorialMaskController;
    ObjectPtr WindowRect, FingerRect;
    engine::Ptr<engine::Text> TutorialText;
    engine::Ptr<engine::Image> NaviImage;
    std::vector<engine::SpriteRef> NaviSprites;  // by NaviCharacterID
    engine::Ptr<engine::ClipPlayer> DialogAnimation;

    int shownPage = 0;
    std::optional<DialogType> shownAt;
    glm::vec2 screen{0};  // for which that page points

    BOOST_DESCRIBE_CLASS(SubTutorialController, (engine::Component), (), (),
                         (TutorialMaskController, WindowRect, FingerRect, TutorialText, NaviImage,
                          NaviSprites, DialogAnimation))
};

}  // namespace game
