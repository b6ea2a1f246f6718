#pragma once
#include <set>
#include <string>

#include "engine/core/Action.h"
#include "engine/draw/Camera.h"
#include "game/core/Singleton.h"
#include "game/masterdata/tutorial/TutorialTextDatabase.h"
#include "game/tutorial/TutorialAttention.h"
#include "game/tutorial/TutorialID.h"

namespace game {

// Shows each new player the tutorials that explain the screens: on top of the screen, control by control, or
// in a dialog. Finished tutorials are stored in the settings, reported to the server and not shown again.
class TutorialManager : public Singleton<TutorialManager> {
public:
    engine::Ptr<engine::SceneObject> TutorialParent;        // parent of the tutorial views
    engine::Ptr<engine::Camera> CameraMask;                 // renders the views over header and footer
    engine::Ptr<engine::SceneObject> TutorialPrefabObject;  // the current view
    std::set<int> CurrentTutorialIDs;                       // finished tutorials

    // The name, emblem and kit that the player has chosen in the first tutorial.
    std::string InputName;
    int SelectEmblemItemID = 1016;
    int SelectUniformItemID = 1020;

    // The areas that the pages of a sub tutorial highlight, one per page. Set them before calling
    // PlayCoroutine.
    std::vector<engine::Ptr<TutorialAttention>> MaskRectTransforms;

    // Shows the tutorial if it hasn't been finished yet, and finishes when the player has completed it. Every
    // screen awaits this at the end of its start.
    engine::Routine PlayCoroutine(TutorialID tutorialID, TutorialType tutorialType);

    bool IsDue(TutorialID tutorialID) const;
    static bool HasTexts(TutorialID tutorialID);
    void MarkFinished(TutorialID tutorialID);

    void Initialize();                              // reloads the finished tutorials from the settings
    engine::Task<bool> SetFinishInitTutorialApi();  // reports the completed first tutorial to the server

private:
    using Texts = std::vector<TutorialTextMaster>;

    static Texts TextsOf(TutorialID tutorialID);
    // Returns true if the player has completed the tutorial.
    engine::Task<bool> StartTutorial(TutorialID tutorialID, TutorialType tutorialType, Texts texts);
    engine::Routine Finish(TutorialID tutorialID, TutorialType tutorialType);

    BOOST_DESCRIBE_CLASS(TutorialManager, (Singleton<TutorialManager>), (TutorialParent, CameraMask), (), ())
};

}  // namespace game
